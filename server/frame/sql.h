#pragma once
#include <initializer_list>
#include <optional>
#include <variant>
#include <vector>

#include "base/text.h"

// A feature's own tables, for what players share:
//
//   schema("auction", {"CREATE TABLE lots (id INTEGER PRIMARY KEY, seller INTEGER, name TEXT)"});
//   const int lot = sqlNumber("INSERT INTO lots (seller) VALUES (?) RETURNING id", c.id());
//   for (const Row& row : sql("SELECT id, name FROM lots WHERE seller = ?", c.id())) …
namespace server {

// A statement is a literal, so outside input can reach it only as a bound value.
struct Statement {
  consteval Statement(const char* text) : text(text) {}
  const char* text;
};

struct SqlValue {
  SqlValue(const Text& text) : value(text) {}  // none is NULL
  SqlValue(const char* text) : value(Text(text)) {}
  SqlValue(double number) : value(number) {}
  template <class T>
  requires std::is_integral_v<T> || std::is_enum_v<T> SqlValue(T number) : value(int64_t(number)) {}
  std::variant<Text, int64_t, double> value;
};

// One row of a result. Columns count from 0; NULL reads as 0 or none.
struct Row {
  int integer(int column) const;
  double real(int column) const;
  Text text(int column) const;
  std::vector<SqlValue> columns;
};

// Runs a statement and returns all its rows.
std::vector<Row> sqlList(Statement statement, std::initializer_list<SqlValue> values);
template <class... Values>
std::vector<Row> sql(Statement statement, const Values&... values) {
  return sqlList(statement, {SqlValue(values)...});
}
// The first row, if there is one.
template <class... Values>
std::optional<Row> sqlRow(Statement statement, const Values&... values) {
  std::vector<Row> rows = sql(statement, values...);
  if (rows.empty()) return std::nullopt;
  return std::move(rows.front());
}
// The first column of the first row; 0 without a row.
template <class... Values>
int sqlNumber(Statement statement, const Values&... values) {
  const std::optional<Row> row = sqlRow(statement, values...);
  return row ? row->integer(0) : 0;
}

// Declares a feature's tables while it is set up. Each step runs once for a database, and their
// count is the version: to change a table, add a step and leave the earlier ones as they are.
void schema(const char* feature, std::initializer_list<Statement> steps);

// For the frame. Opening locks the file and brings its tables up to date; it throws when another
// server has the file, a newer one wrote it, or it is empty.
void openDatabase(const Text& path);
void closeDatabase();
// How many rows have been changed since the database was opened.
int changedRowCount();

}  // namespace server
