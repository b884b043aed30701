// What a player of the online world is told to look for is there.
#include <boost/algorithm/string/erase.hpp>

#include "content/content.h"
#include "content/story_maps.h"
#include "core/numerals.h"

namespace {

namespace fs = std::filesystem;

fs::path assets() { return platform::assetsFolder().str(); }

// Every text between two marks.
std::vector<std::string> marked(const std::string& text, const std::string& from,
                                const std::string& to) {
  std::vector<std::string> found;
  for (size_t at = text.find(from); at != text.npos; at = text.find(from, at)) {
    at += from.size();
    found.push_back(text.substr(at, text.find(to, at) - at));
  }
  return found;
}

std::string contentsOf(const fs::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return text.str();
}

// The files of some folders, by their paths.
std::map<std::string, std::string> filesOf(const std::vector<fs::path>& folders) {
  std::map<std::string, std::string> found;
  for (const fs::path& folder : folders)
    for (const auto& entry : fs::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) found[entry.path().string()] = contentsOf(entry.path());
  return found;
}

void addNames(std::set<std::string>& names, const std::string& file) {
  for (const auto& [id, row] : content::rows(file)) names.insert(content::text(row, "name"));
}

// The names of the tables of chapter 100 that begin like this.
std::set<std::string> onlineNames(const std::string& start) {
  std::set<std::string> names;
  for (const auto& entry : fs::directory_iterator(assets() / "tables/100")) {
    const std::string file = entry.path().filename().string();
    if (file.starts_with(start)) addNames(names, "100/" + file);
  }
  return names;
}

// What the online world says: its tasks, its guides, and everybody's words.
struct Saying {
  std::string file, id, text;
};
std::vector<Saying> sayings() {
  std::vector<Saying> all;
  const auto add = [&](const std::string& file, std::initializer_list<const char*> fields) {
    for (const auto& [id, row] : content::rows(file)) {
      for (const char* field : fields) all.push_back({file, id, content::text(row, field)});
      for (const std::string& text : content::texts(row, "speakText"))
        all.push_back({file, id, text});
    }
  };
  add("General/config_task_system.json", {"explain"});
  add("General/config_begin_tutorial.json", {"content"});
  add("General/config_f_qiyu.json", {"content"});
  for (const auto& entry : fs::directory_iterator(assets() / "tables/100")) {
    const std::string file = entry.path().filename().string();
    if (file.starts_with("config_character_action_")) add("100/" + file, {"showText"});
  }
  return all;
}

// Somebody of the town: his place, and the captions of all that he offers.
struct Townsman {
  std::string place;
  std::set<std::string> buttons;
};
std::map<std::string, Townsman> townsmen() {
  std::map<std::string, Townsman> town;
  const auto places = content::placesOf("100/config_place_pos_100_4.json");
  for (const auto& [id, row] : content::rows("100/config_character_pos_100_4.json"))
    if (!content::list(row, "pos").empty())
      town[content::text(row, "name")].place = places.at(content::cellOf(row, "pos")).name;
  const content::json::object nodes = content::rows("100/config_character_action_100_4.json");
  for (const auto& [first, row] : nodes) {
    const auto one = town.find(content::text(row, "name"));
    if (one == town.end()) continue;
    std::vector<std::string> open = {first};
    for (std::set<std::string> seen; !open.empty();) {
      const std::string id = open.back();
      open.pop_back();
      if (!nodes.contains(id) || !seen.insert(id).second) continue;
      for (const std::string& caption : content::texts(nodes.at(id), "actionText"))
        one->second.buttons.insert(caption);
      for (const std::string& to : content::StoryMap::next(nodes.at(id))) open.push_back(to);
    }
  }
  return town;
}

}  // namespace

TEST(Guidance, WhoeverIsNamedIsThereAndHasTheButton) {
  const std::map<std::string, Townsman> town = townsmen();
  std::set<std::string> places;
  for (const auto& [name, one] : town) places.insert(one.place);
  content::Faults faults;
  for (const Saying& saying : sayings()) {
    std::string sentence = saying.text;
    for (const char* end : {"。", "；"})
      for (size_t at; (at = sentence.find(end)) != sentence.npos;) sentence.replace(at, 3, "\n");
    std::istringstream sentences(sentence);
    while (std::getline(sentences, sentence)) {
      // The longest name counts: 三界商人 isn't 三界.
      std::map<size_t, std::string> named;
      for (const auto& [name, one] : town)
        for (size_t at = sentence.find(name); at != sentence.npos; at = sentence.find(name, at + 1))
          if (named[at].size() < name.size()) named[at] = name;
      for (const auto& [at, name] : named) {
        const std::string before = sentence.substr(0, at);
        for (const std::string& place : places)
          for (const char* link : {"找", "的", "问", "请", "有个"})
            if (before.ends_with(place + link) && town.at(name).place != place)
              faults.add(saying.file, saying.id, "looks for " + name + " at " + place);
      }
      for (const std::string& caption : marked(sentence, "“", "”")) {
        const size_t quote = sentence.find("“" + caption);
        const auto offers = [&](const auto& one) { return one.second.buttons.count(caption) > 0; };
        const auto isNamed = [&](const auto& one) {
          return one.first < quote && town.at(one.second).buttons.count(caption) > 0;
        };
        if (!named.empty() && named.begin()->first < quote && std::ranges::any_of(town, offers) &&
            !std::ranges::any_of(named, isNamed))
          faults.add(saying.file, saying.id, "has nobody named who offers " + caption);
      }
    }
  }
}

TEST(Guidance, TasksAndGuidesQuoteTheCaptionsOfButtons) {
  std::string captions;
  for (const auto& [path, text] :
       filesOf({assets() / "tables/100", assets() / "scenes", assets() / "../src"}))
    captions += text;
  // The first is the name of an enumerator, the second that of a made item.
  const std::set<std::string> others = {"突破", "天谕之书1"};
  content::Faults faults;
  for (const auto& [file, field] :
       std::map<std::string, std::string>{{"General/config_task_system.json", "explain"},
                                          {"General/config_begin_tutorial.json", "content"}})
    for (const auto& [id, row] : content::rows(file))
      for (const std::string& caption : marked(content::text(row, field), "“", "”"))
        if (!others.count(caption) && captions.find('"' + caption + '"') == captions.npos)
          faults.add(file, id, "quotes " + caption + ", which no button is called");
}

TEST(Guidance, NamesInBracketsExist) {
  std::set<std::string> names = onlineNames("config_");
  addNames(names, "General/config_chenghao.json");
  addNames(names, "General/config_total_rank.json");
  addNames(names, "General/config_generate_map.json");
  // Captions, the money, and a trial by its short name.
  names.insert({"优先技能1", "优先技能2", "铜钱", "入世"});
  content::Faults faults;
  for (const auto& [path, text] : filesOf({assets() / "tables/100", assets() / "tables/General",
                                           assets() / "scenes", assets() / "../src"}))
    for (const std::string& name : marked(text, "【", "】"))
      if (name.find_first_of("{\"") == name.npos && !names.count(name))
        faults.add(path, "-", "names " + name + ", which isn't there");
}

// A player reads both within a minute.
TEST(Guidance, NoTaskRepeatsTheWordsOfATrial) {
  constexpr size_t kNoticed = 8 * 3;  // bytes of as many characters
  content::Faults faults;
  for (const auto& [id, task] : content::rows("General/config_task_system.json"))
    for (const auto& [trial, row] : content::rows("100/config_fuben.json"))
      for (const Text& sentence : split(content::text(row, "detail"), "。"))
        for (const Text& piece : split(sentence, "，"))
          if (piece.str().size() >= kNoticed &&
              content::text(task, "explain").find(piece.str()) != std::string::npos)
            faults.add("General/config_task_system.json", id, "repeats " + piece.str());
}

TEST(Guidance, WhatTheOnlineWorldNotesIsAskedForAndTheOtherWayRound) {
  std::set<std::string> set, asked;
  for (const auto& [path, text] : filesOf({assets() / "tables/100", assets() / "server"})) {
    for (const std::string& flag : marked(text, "\"副本添加_", "\"")) set.insert(flag);
    for (const std::string& flag : marked(text, "\"副本_", "\"")) asked.insert(flag);
  }
  EXPECT_EQ(set, asked);
}

TEST(Guidance, GoodsOfTheOnlineWorldNameNobodyOfTheStory) {
  const std::set<std::string> online = onlineNames("config_character_100_");
  const std::set<std::string> fighters = content::fighterNames();
  std::set<std::string> persons;
  for (const content::StoryMap& map : content::storyMaps())
    for (const auto& [id, row] : map.positions) {
      const std::string name = content::text(row, "name");
      if (fighters.count(name) && !online.count(name)) persons.insert(name);
    }
  std::set<std::string> rewards;
  for (const auto& [id, task] : content::rows("General/config_task_system.json"))
    for (const char* field : {"r_name", "lq_r_name"})
      for (const std::string& name : content::texts(task, field)) rewards.insert(name);
  content::Faults faults;
  for (const auto& [name, row] : content::items()) {
    // The online shops are no persons of the fighters' file, and one of them sells every seed.
    bool isOnline = content::flag(row, "ZhongZhi") || rewards.count(name);
    for (const std::string& seller : content::texts(row, "sellName"))
      isOnline |= !fighters.count(seller) && seller != "剧情-商城";
    for (const std::string& person : persons)
      if (isOnline && content::text(row, "explain").find(person) != std::string::npos)
        faults.add("1/config_explain.json", name, "speaks of " + person);
  }
}

namespace {

// A sentence, without blanks, with numbers of the server, which no window can ask for. `{a/b:60}`
// stands for the number at that path of assets/server/TABLE.json, counted in sixties.
struct Statement {
  const char *table, *text;
};
constexpr Statement kStatements[] = {
    {"adventures", "当可选奇遇少于{freeRenewalBelow}个"},
    {"adventures", "失败将会丢失{failedInsightLoss:0.01}%修为"},
    {"adventures", "天赋上限为{highestAptitude}。"},
    {"auction", "\"将收取{feePercent}%起拍价的手续费。"},
    {"auction", "即时交易将收取{highFeePercent}%起拍价的手续费。"},
    {"auction", "快速交易将收取{highFeePercent}%起拍价的手续费。"},
    {"auction", "在周末{fastFromHour}点~{fastToHour}点开启，交易时长为{fastMinutes}分钟。"},
    {"auction", "竞拍时间为{fastMinutes}分钟，仅在周末{fastFromHour}点~{fastToHour}点开放"},
    {"auction", "此物品会进入{biddingMinutes:60}小时竞拍期"},
    {"auction", "将会进入持续{buyingMinutes:1440}天的即时交易阶段"},
    {"auction", "留言将会额外收取{messageFee}个灵石"},
    {"auction", "出售的时候将额外花费{messageFee}个灵石"},
    {"auction", "另快速交易需花费{highFeePercent}%作为手续费"},
    {"auction", "另需花费{feePercent}%作为手续费"},
    {"auction", "普通竞拍{biddingMinutes:60}小时，卖家付起拍价的{feePercent}%。"},
    {"auction",
     "即时交易付{highFeePercent}%，{biddingMinutes:60}小时无人出价，再摆{buyingMinutes:1440}天"},
    {"auction",
     "快速交易付{highFeePercent}%，{fastMinutes}分钟，只在周末{fastFromHour}点到{fastToHour}点"},
    {"auction", "留言另付{messageFee}灵石。"},
    {"auction",
     "买家付出价的{feePercent}%，快速交易{highFeePercent}%。每次加价至少{raisePercent}%"},
    {"cultivation", "{secondsPerPoint:60}分钟长一点，长满为止"},
    {"cultivation", "行动力{secondsPerPoint:60}分钟长一点"},
    {"family", "丢失主角当前{successionLoss:0.01}%修为"},
    {"fights", "满{maxStep}回合，气血比例多的一方胜"},
    {"friends", "该操作需花费{breakOffPrice}个灵石"},
    {"friends", "最多只能给予同一个人{giftsForAPair}个功法"},
    {"friends", "最多只能给予{giftsForAPair}个功法"},
    {"heavens_way", "随机出现的{artsOffered}本功法"},
    {"item_use", "恢复对应境界的装备{repairGain}点耐久"},
    {"item_use", "一块补天石修复{repairGain}。"},
    {"item_use",
     "人阶{gradeOdds/无字天书/0}%，地阶{gradeOdds/无字天书/1}%，天阶{gradeOdds/无字天书/2}%"},
    {"item_use",
     "人阶{gradeOdds/无字天书1/0}%，地阶{gradeOdds/无字天书1/1}%，天阶{gradeOdds/无字天书1/2}%"},
    {"item_use", "功法：地阶{gradeOdds/无字天书2/1}%，天阶{gradeOdds/无字天书2/2}%"},
    {"item_use", "功法：地阶{gradeOdds/无字天书3/1}%，天阶{gradeOdds/无字天书3/2}%"},
    {"making", "炼体、修真的丹药一炉{speedPillsPerBatch}颗"},
    {"making", "每多{ratePerLine}就有一半机会多一道丹纹。炼丹每练满{levelsPerLine}级"},
    {"making", "炼器{levelsPerTalismanTier}级可制炼器符，每{levelsPerTalismanTier}级高一阶"},
    {"party", "好友度到{friendshipToJoin}，邀请入队"},
    {"party", "送到好友度{friendshipToJoin}，再“邀请”"},
    {"rooms", "一个仙玉可以兑换{searchesPerJade}次寻找次数"},
    {"sects", "创立宗门需要{foundingStones}灵石"},
    {"sects", "最低数量不能低于{stonesPerContribution}个"},
    {"sects", "他将{banDays}天内无法再次加入本宗门"},
    {"sects", "这将{banDays}天内无法再次加入该宗门"},
    {"sects", "最低加入战力要求么？该操作将花费{leastPowerStones}个灵石"},
    {"sects", "这就将花费{appointmentStones}灵石"},
    {"contests", "每人每天只能进入{summitEntries}次"},
    {"stone_store", "每天最多领{dailyPerRealm}灵石，每高一个大境界再多{dailyPerRealm}"},
    {"strongholds", "1个城市等于{cityScore}个村子"},
    {"tower", "锁妖塔每{floorsPerLord}层关着一位塔主，赏钱是小妖的{lordReward}倍"},
    {"trials", "next->fq_num:{giveUps};"},
    {"versus", "这将消耗{sparring/actionPoints}行动力"},
    {"versus", "将消耗{duel/fee}个灵石作为手续费"},
    {"versus", "该挑战将花费{duel/fee}个灵石"},
    {"versus", "贴战书、揭战书各花{duel/fee}灵石"},
    {"versus", "战书留{duel/openSeconds:60}分钟"},
    {"weekly_ranks", "分数+{fullScore}，未绑定QQ且无月卡玩家+{plainScore}"},
};

// With its numbers, in digits or as Chinese numerals.
std::string stated(const Statement& one, bool isInDigits) {
  const content::json::value numbers =
      content::read(std::string("../server/") + one.table + ".json");
  std::string text = one.text;
  for (const std::string& named : marked(text, "{", "}")) {
    const size_t colon = named.find(':');
    const double unit = colon == named.npos ? 1 : std::stod(named.substr(colon + 1));
    const double number =
        numbers.at_pointer("/" + named.substr(0, colon)).to_number<double>() / unit;
    std::ostringstream digits;
    digits << number;
    text.replace(text.find('{'), named.size() + 2,
                 isInDigits ? digits.str() : numToString(int(number)).str());
  }
  return text;
}

}  // namespace

TEST(Guidance, TextsStateTheNumbersOfTheServer) {
  std::string said;
  for (const auto& [path, text] :
       filesOf({assets() / "tables/1", assets() / "tables/General", assets() / "../src"}))
    said += text;
  // Joins the literals that go on in the next line.
  std::erase_if(said, [](char c) { return c == ' ' || c == '\n'; });
  boost::algorithm::erase_all(said, "\"\"");
  content::Faults faults;
  for (const Statement& one : kStatements)
    if (said.find(stated(one, true)) == said.npos && said.find(stated(one, false)) == said.npos)
      faults.add(std::string("server/") + one.table + ".json", "-",
                 "no text says " + stated(one, true));
}
