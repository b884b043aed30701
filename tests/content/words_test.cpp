// No row of the word tables is dead: each answers to a word that a player can come upon.
#include "interact/words/words.h"

#include <algorithm>

#include "content/content.h"
#include "content/story_maps.h"

namespace {

namespace fs = std::filesystem;

fs::path wordsTablesFolder() { return fs::path(platform::assetsFolder().str()) / "tables"; }

// Every text in double quotes in the files of a folder, but for those of the word tables.
void addQuotedTexts(const fs::path& folder, std::set<std::string>& texts) {
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file() || entry.path().filename().string().ends_with("_words.cpp"))
      continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      const List<Text> pieces = split(line, "\"");
      for (int i = 1; i + 1 < pieces.count(); ++i) texts.insert(pieces[i].str());
    }
  }
}

// The words of the nodes that a person, or an id that the code names, leads to.
std::set<std::string> reachedWords(const std::set<std::string>& quoted) {
  std::set<std::string> words;
  const content::json::object general = content::rows(content::kGeneralNodes);
  for (const auto& entry : fs::recursive_directory_iterator(wordsTablesFolder())) {
    if (!entry.path().filename().string().starts_with("config_character_action")) continue;
    const content::json::object own =
        content::rows(fs::relative(entry.path(), wordsTablesFolder()));
    std::vector<std::string> open;
    for (const auto& [id, node] : own) {
      if (!content::text(node, "name").empty() || quoted.count(id)) open.emplace_back(id);
    }
    for (std::set<std::string> seen; !open.empty();) {
      const std::string id = open.back();
      open.pop_back();
      const content::json::value* node =
          own.contains(id) ? own.if_contains(id) : general.if_contains(id);
      if (!node || !seen.insert(id).second) continue;
      for (const std::string& word : content::texts(*node, "rewardName")) words.insert(word);
      for (const std::string& to : content::StoryMap::next(*node)) open.push_back(to);
    }
  }
  return words;
}

TEST(Words, EveryRowAnswersToANodeThatAPlayerCanReach) {
  std::set<std::string> quoted, made;
  addQuotedTexts(wordsTablesFolder() / "../../src", quoted);
  for (const auto& [id, adventure] : content::rows("General/config_f_qiyu.json")) {
    quoted.insert(content::text(adventure, "a_to_id"));
  }
  // Templates and generated maps make nodes of their own.
  for (const char* folder :
       {"../../src/interact/rules", "../../src/activities/rules", "../server"}) {
    addQuotedTexts(wordsTablesFolder() / folder, made);
  }
  std::set<std::string> words = reachedWords(quoted);
  words.merge(made);
  // These would ask for a code or a payment, or aren't open yet, and no map offers them.
  words.insert({"验证验证码", "fs_购买仙玉", "fs_加群确定", "f_zm_三界征战"});

  int table = 0;
  for (const Words rows : allWordTables()) {
    for (const Word& row : rows) {
      const auto matches = [&](const std::string& word) { return row.key.matches(word); };
      EXPECT_TRUE(std::ranges::any_of(words, matches))
          << "table " << table << ", row " << &row - rows.data();
    }
    ++table;
  }
}

}  // namespace
