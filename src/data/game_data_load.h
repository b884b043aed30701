#pragma once
#include "core/json.h"

// The read-only tables: every JSON file of the folders 1, 2, 3, 100, Battle and General, read once
// at start-up into one map from key to text.
class GameDataLoad {
 public:
  static GameDataLoad& GI();

  // Reloads all folders into the same map.
  void Again();
  const Dic<Text, Text>& getFileDicS() const { return dicS; }

  // The folder that holds the tables; every key begins with it.
  static const Text& root();

 private:
  // From `root()`, or with the switch `isEditModeData` from the source tree. The keys are the same.
  void LoadFile(const Text& folder);
  // Always from `root()`; chosen by the switch `m_bLoadRes`.
  void LoadBaseFile(const Text& folder) { readFolder(root(), folder); }
  void readFolder(const Text& tables, const Text& folder);
  Dic<Text, Text> dicS = New;
};

namespace G_Fun {

// The text of a table by its whole key; none when there is no such file, which is logged unless
// it may be missing.
Text readFile(const Text& filePath, bool isAllowNull = false);

// A table by its name behind the root: loadTable<M_PDataList>("/Battle/config_persons.json").
// A missing or damaged one is reported, also to the player, and gives an empty record.
Text tableText(const Text& name);
// Logs the exception now being handled and adds the table to `damagedTables`.
void reportTable(const Text& name);
// The same for one row that can't be indexed and is skipped.
void reportRow(const Text& name, const Text& row, const Text& fault);
// Runs `load`, which reads and indexes tables. When it throws, the table read last is reported.
void loadGuarded(const char* what, void (*load)());
template <class T>
Ptr<T> loadTable(const Text& name) {
  try {
    if (Ptr<T> table = getObFromJosn<T>(tableText(name), name)) return table;
  } catch (...) {
    reportTable(name);
  }
  return New;
}
// The same, with the rows in `name_data` by their field `key`, too. A second one of a name is
// reported and left out there.
template <class T, class Row>
Ptr<T> loadTable(const Text& name, Text Row::*key) {
  const Ptr<T> table = loadTable<T>(name);
  for (const auto& [id, row] : table->data) {
    const Text& rowName = (*row).*key;
    if (!table->name_data.tryAdd(rowName, row)) reportRow(name, id, "repeats " + rowName);
  }
  return table;
}

}  // namespace G_Fun

// Tells the player of damaged tables, and of the settings and other files that were found damaged
// since the last call.
void showDamageToasts();
// The tables that couldn't be read since the program began, for telling the player.
List<Text> damagedTables();
