/*
 * Keeps one SQLite connection for the process and runs the server's statements on it. Features
 * first register their schema steps; opening then compares the step counts with the versions
 * stored in the file and runs the new steps in one transaction. After that a call goes through
 * `sqlList`, which finds or prepares the statement, binds the values and collects the rows, and
 * `Row` converts a value when it is read. Registration must therefore come before opening, and a
 * statement run while the database is closed throws.
 */
#include "server/frame/sql.h"

#include <SQLiteCpp/Database.h>
#include <SQLiteCpp/Statement.h>
#include <sqlite3.h>

#include <filesystem>
#include <map>
#include <memory>
#include <unordered_map>

#include "base/error.h"
#include "base/number.h"

namespace server {
namespace {

struct OpenDatabase {
  // Only the game thread uses it, so SQLite needs no locks.
  explicit OpenDatabase(const Text& path)
      : file(path.str(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE | SQLite::OPEN_NOMUTEX) {}
  // Declared before the statements because members are destroyed in reverse: each statement is
  // finalized while its connection still exists.
  SQLite::Database file;
  std::unordered_map<const char*, SQLite::Statement> prepared;  // by the address of the literal
};

std::unique_ptr<OpenDatabase> database;

std::map<std::string, std::vector<const char*>>& schemas() {
  static std::map<std::string, std::vector<const char*>> all;
  return all;
}

// SQLite counts parameters from 1. Text is bound without a copy, so the value must outlive the
// run; it does, as the list belongs to the caller of `sqlList`.
void bindValue(SQLite::Statement& statement, int index, const SqlValue& bound) {
  if (const auto* whole = std::get_if<int64_t>(&bound.value)) return statement.bind(index, *whole);
  if (const auto* real = std::get_if<double>(&bound.value)) return statement.bind(index, *real);
  const Text& text = std::get<Text>(bound.value);
  if (text.isNone()) statement.bind(index);
  else statement.bindNoCopy(index, text.str());
}

SqlValue valueOf(const SQLite::Column& column) {
  if (column.isInteger()) return column.getInt64();
  if (column.isFloat()) return column.getDouble();
  return column.isNull() ? Text() : Text(column.getString());
}

// A throw on the way leaves the transaction open. `openDatabase` then closes the connection, which
// rolls back all the steps, so no file stays half migrated.
void migrate() {
  sql("BEGIN IMMEDIATE");
  sql("CREATE TABLE IF NOT EXISTS schemas (feature TEXT PRIMARY KEY, version INTEGER NOT NULL)");
  for (const Row& stored : sql("SELECT feature, version FROM schemas")) {
    const auto known = schemas().find(stored.text(0).str());
    if (known != schemas().end() && stored.integer(1) > int(known->second.size())) {
      throw GameError("a newer server has changed the tables of " + known->first);
    }
  }
  // The map is sorted, so features migrate by name and not in the order of registration. A step
  // can't count on the tables of a feature with a later name.
  for (const auto& [name, steps] : schemas()) {
    const Text feature = name;
    // Without a row this is 0 and all steps run. With 1 stored and three steps, `i` takes 1 and 2,
    // and then 3 is stored.
    const size_t done = sqlNumber("SELECT version FROM schemas WHERE feature = ?", feature);
    for (size_t i = done; i < steps.size(); ++i) {
      try {
        // `exec` runs all the statements of a step; a prepared one would stop after the first.
        database->file.exec(steps[i]);
      } catch (const std::exception& fault) {
        throw GameError("the schema " + name + ": " + fault.what());
      }
    }
    sql("REPLACE INTO schemas VALUES (?, ?)", feature, steps.size());
  }
  sql("COMMIT");
}

// A new database gets its name when it is complete, so a kill meanwhile leaves no empty one.
void createDatabase(const std::string& path) {
  // A `.new` file left by a kill is simply opened again and brought up to date.
  const std::string unfinished = path + ".new";
  database = std::make_unique<OpenDatabase>(unfinished);
  migrate();
  closeDatabase();
  std::filesystem::remove(path + "-wal");  // of a lost one: it would be replayed into this one
  std::filesystem::rename(unfinished, path);
}

bool isLocked(const std::exception& fault) {
  const auto* failure = dynamic_cast<const SQLite::Exception*>(&fault);
  return failure && failure->getErrorCode() == SQLITE_BUSY;
}

}  // namespace

// Text reads as 0 even when it spells a number. A column out of range throws.
double Row::real(int column) const {
  const auto& value = columns.at(size_t(column)).value;
  if (const auto* whole = std::get_if<int64_t>(&value)) return double(*whole);
  return std::holds_alternative<double>(value) ? std::get<double>(value) : 0;
}

int Row::integer(int column) const { return toInt(real(column)); }

Text Row::text(int column) const {
  const auto* text = std::get_if<Text>(&columns.at(size_t(column)).value);
  return text ? *text : toText(real(column));
}

std::vector<Row> sqlList(Statement text, std::initializer_list<SqlValue> values) {
  if (!database) throw GameError("the database isn't open");
  SQLite::Statement& statement =
      database->prepared.try_emplace(text.text, database->file, text.text).first->second;
  // Bindings survive a reset. With equal counts each of them is overwritten, so no value of an
  // earlier run is used again.
  if (statement.getBindParameterCount() != int(values.size())) {
    throw GameError(std::string("wrong number of values for ") + text.text);
  }
  statement.tryReset();  // after a failure
  int index = 0;
  for (const SqlValue& value : values) bindValue(statement, ++index, value);
  std::vector<Row> rows;
  // The rows are all copied out before the return, so a caller can change the same table, or run
  // the same statement again, while it goes through them.
  while (statement.executeStep()) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < statement.getColumnCount(); ++i) {
      row.columns.push_back(valueOf(statement.getColumn(i)));
    }
  }
  statement.reset();
  return rows;
}

void schema(const char* feature, std::initializer_list<Statement> steps) {
  const auto [entry, isNew] = schemas().try_emplace(feature);
  if (!isNew) throw GameError(std::string("two schemas are named ") + feature);
  for (const Statement& step : steps) entry->second.push_back(step.text);
}

void openDatabase(const Text& path) {
  try {
    if (path != ":memory:") {
      if (!std::filesystem::exists(path.str())) createDatabase(path.str());
      // SQLite would take an empty file for a new database, and a lost world would silently begin
      // anew.
      if (std::filesystem::file_size(path.str()) == 0) {
        throw GameError(
            "it is empty. Put a copy of the whole folder back, or delete this file to "
            "begin a new world");
      }
    }
    // Exclusive locking holds the file until the connection closes, so a second server gets
    // SQLITE_BUSY, which `isLocked` turns into a plain message.
    database = std::make_unique<OpenDatabase>(path);
    // A commit survives the death of the process. A power cut may undo the last ones, each whole.
    database->file.exec(
        "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
    migrate();
  } catch (const std::exception& fault) {
    closeDatabase();
    throw GameError("can't open " + path.str() + ": " +
                    (isLocked(fault) ? "another server is running this world" : fault.what()));
  }
}

void closeDatabase() { database.reset(); }

// Needs an open database. Migration counts too, so only the difference between two calls tells
// whether some work has changed anything.
int changedRowCount() { return database->file.getTotalChanges(); }

}  // namespace server
