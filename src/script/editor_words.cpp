// Words for scripts in the scene "Edit".
//
//   retype 戏台      replaces the text of the field that was tapped
//   cell 2 1 灵石    taps the first cell of the open table's second row, and replaces its text
#include "core/tools.h"
#include "editor/em_change_data.h"
#include "engine/script.h"

namespace {

void retypeField(ScriptPlayer& script, const Text& text) {
  if (!TextInput::focused()) throw ScriptFault("no field was tapped");
  TextInput::focused()->setValue("");
  script.run("type " + text.str());
  script.run("key enter");
}

void typeIntoCell(ScriptPlayer& script, const Text& line) {
  const List<Text> words = split(line, " ");
  const Ref<EM_ChangeData> table = EM_ChangeData::GI();
  if (!table || words.count() != 3) throw ScriptFault("cell ROW COLUMN TEXT, in an open table");
  script.wait(0.1f);
  const Ref<EM_CD_One> row = table->List_EMC[G_Fun::String2Int(words[0]) - 1];
  script.tapAt(row->listD[G_Fun::String2Int(words[1]) - 1]->object()->worldPosition());
  retypeField(script, words[2]);
}

const bool knowsEditorWords =
    registerScriptWord("retype", retypeField) && registerScriptWord("cell", typeIntoCell);

}  // namespace
