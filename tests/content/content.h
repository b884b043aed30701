#pragma once
#include <gtest/gtest.h>

#include <boost/json.hpp>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "engine/services.h"

// Reading the tables of the game as plain JSON, for checks on their content.
namespace content {
namespace json = boost::json;

// What is wrong with the content. A test adds every fault it finds and fails once, with all of
// them.
class Faults {
 public:
  ~Faults() {
    if (!text_.empty()) ADD_FAILURE() << text_;
  }
  void add(const std::string& file, std::string_view row, const std::string& words) {
    text_ += file + ", row " + std::string(row) + ": " + words + "\n";
  }

 private:
  std::string text_;
};

inline json::value read(const std::string& file) {
  std::ifstream in(platform::assetsFolder().str() + "/tables/" + file);
  std::ostringstream text;
  text << in.rdbuf();
  boost::system::error_code error;
  json::value value = json::parse(text.str(), error);
  if (error) ADD_FAILURE() << file << ": " << error.message();
  return value;
}

// The rows of a table, in file order.
inline json::object rows(const std::string& file) {
  json::value value = read(file);
  json::object* root = value.if_object();
  json::value* data = root ? root->if_contains("data") : nullptr;
  if (!data || !data->is_object()) {
    ADD_FAILURE() << file << ": no table of rows";
    return {};
  }
  return data->get_object();
}

inline std::string text(const json::value& row, std::string_view field) {
  const json::value* v = row.as_object().if_contains(field);
  return v && v->is_string() ? std::string(v->get_string()) : "";
}

inline double number(const json::value& row, std::string_view field, double otherwise = 0) {
  const json::value* v = row.as_object().if_contains(field);
  return v && v->is_number() ? v->to_number<double>() : otherwise;
}

inline bool flag(const json::value& row, std::string_view field) {
  const json::value* v = row.as_object().if_contains(field);
  return v && v->is_bool() && v->get_bool();
}

// The entries of a list; none when the field is absent.
inline std::vector<json::value> list(const json::value& row, std::string_view field) {
  const json::value* v = row.as_object().if_contains(field);
  if (!v || !v->is_array()) return {};
  return {v->get_array().begin(), v->get_array().end()};
}

inline std::vector<std::string> texts(const json::value& row, std::string_view field) {
  std::vector<std::string> result;
  for (const json::value& v : list(row, field))
    if (v.is_string()) result.emplace_back(v.get_string());
  return result;
}
}  // namespace content
