/*
 * Tests the game's JSON tables against each other and against names and numbers written out here.
 * Rows refer to one another mostly by display name, so the tests index a table by name and then
 * look up what other rows mention. A bad row is added to a Faults object and the loop goes on, so
 * that one run can collect many bad rows. The tests share only the constants and small helpers at
 * the top; each reads its tables itself, so their order doesn't matter.
 */
#include "content/content.h"
#include "core/json_keys.h"
#include "core/numerals.h"

using namespace content;

namespace {
// Paths are relative to the tables folder, in the form "folder/file" that the first test also
// builds from the directory listing.
const std::string kItems = "1/config_explain.json";
const std::string kRealms = "1/config_jingjie.json";
const std::string kArts = "Battle/config_wugong.json";
const std::string kBonuses = "Battle/config_ng_shuxing.json";
const std::string kPersons = "Battle/config_persons.json";
const std::string kTalents = "General/config_tianfu.json";

// The position is the value: 零 stands at 0 so that kNumerals[3] is 三. An index above 10 is out of
// range, so callers have to check it first.
const std::vector<std::string> kNumerals = {"零", "一", "二", "三", "四", "五",
                                            "六", "七", "八", "九", "十"};
// Catalogue types that count as arts. Such a row makes an entry for fragments, and it needs a row
// of the same name in the art table.
const std::set<std::string> kArtKinds = {"武技", "法术", "内功", "心法"};
// Catalogue types that are worn. Each needs an effect, a price, and at least one piece for realm 1
// and realm 2.
const std::set<std::string> kWornKinds = {"武器", "铠甲", "鞋子", "头盔", "饰品", "灵器"};

// Indexes a table by a text field in place of its row key. The map owns its rows, so it outlives
// the table that was read. It isn't const for the callers: operator[] with an unknown name would
// add an empty entry, which is why they ask count() or find() first where a name may be unknown.
std::map<std::string, json::value> byName(const std::string& file,
                                          std::string_view field = "name") {
  std::map<std::string, json::value> result;
  // emplace keeps the first row of a name and drops later ones silently, so a duplicate can't be
  // seen in the result and needs a check of its own.
  for (const auto& [id, row] : rows(file)) result.emplace(text(row, field), row);
  return result;
}

// Surname first and no separator, so 秦 and 天 give 秦天. Sellers and persons are matched by this
// joined form.
std::string personName(const json::value& person) {
  return text(person, "SurName") + text(person, "Name");
}

// "name" or "name-level".
std::pair<std::string, std::string> artAndLevel(const std::string& slot) {
  // Splits at the first dash: "普通攻击-3" gives 普通攻击 and "3". With a second dash, the rest stays in
  // the level, and the digit check on persons then rejects it.
  size_t dash = slot.find('-');
  // A slot without a dash means level 1, so it passes the digit check as well.
  if (dash == std::string::npos) return {slot, "1"};
  return {slot.substr(0, dash), slot.substr(dash + 1)};
}

// The five fixed elements come first, then the names from the element table. The fight test limits
// those to 雷, 暗 and 光, so the two groups can't overlap while it passes.
std::vector<std::string> elements() {
  std::vector<std::string> result = {"金", "木", "水", "火", "土"};
  for (const auto& [id, row] : rows("General/config_wuhang.json"))
    result.push_back(text(row, "name"));
  return result;
}
}  // namespace

TEST(Tables, EveryFileHoldsRowsThatKnowTheirKey) {
  // Two checks share one walk: an id inside a row has to repeat the row's key, and every file of
  // the list below has to turn up in the walk.
  Faults faults;
  std::set<std::string> found;
  for (std::string folder : {"1", "2", "3", "100", "Battle", "General"}) {
    std::filesystem::path path =
        std::filesystem::path(platform::assetsFolder().str()) / "tables" / folder;
    // A folder that isn't there is skipped without a fault of its own; the files that the list
    // below expects in it are still reported.
    if (!std::filesystem::exists(path)) continue;
    for (const auto& entry : std::filesystem::directory_iterator(path)) {
      std::string file = folder + "/" + entry.path().filename().string();
      // Noted before the content is looked at, so a file without "data" still counts as present.
      found.insert(file);
      json::value value = read(file);
      if (!value.is_object() || !value.get_object().contains("data")) continue;
      // A row that isn't an object or has no id passes; only an id that contradicts the key is a
      // fault.
      for (const auto& [key, row] : rows(file))
        if (row.is_object() && !text(row, "id").empty() && text(row, "id") != key)
          faults.add(file, key, "has the id " + text(row, "id"));
    }
  }
  // These have to match the found paths exactly, upper and lower case included, as in
  // config_XingGe.json.
  for (std::string file : {"1/config_explain.json",
                           "1/config_goods.json",
                           "1/config_jingjie.json",
                           "1/config_dati.json",
                           "2/config_huanjing.json",
                           "100/config_fuben.json",
                           "100/config_lianqi.json",
                           "100/config_taozhuang.json",
                           "100/config_zm_npc.json",
                           "100/config_zm_skills.json",
                           "Battle/config_wugong.json",
                           "Battle/config_ng_shuxing.json",
                           "Battle/config_battle_buff.json",
                           "Battle/config_persons.json",
                           "General/config_XingGe.json",
                           "General/config_wuhang.json",
                           "General/config_tianfu.json",
                           "General/config_map_cost.json",
                           "General/config_map_research.json",
                           "General/config_f_huanjing.json",
                           "General/config_sever_info.json",
                           "General/config_more_game.json",
                           "General/config_game_LJ_GenD.json",
                           "General/config_leichong.json",
                           "General/config_f_qiyu.json",
                           "General/config_total_rank.json",
                           "General/config_chenghao.json",
                           "General/config_LiChang.json",
                           "General/config_update_log.json",
                           "General/config_task_info.json",
                           "General/config_task_system.json",
                           "General/config_begin_tutorial.json",
                           "General/config_begin_yindao.json",
                           "General/config_touxiang.json",
                           "General/config_generate_map.json",
                           "General/config_zhizi.json",
                           "General/config_wugongLV.json"})
    if (!found.count(file)) faults.add(file, "-", "missing, the game can't start");
}

// The game reports it, too, for the tables that it reads at its start.
TEST(Tables, NoObjectHasTheSameKeyTwice) {
  // Tries out the checker before it is used on real files. Here "b" stands in several objects but
  // once in each, which is allowed. The brace inside a string must not close an object, and the
  // escaped quote in "a\":" must not end the string and pass for a key.
  EXPECT_FALSE(G_Fun::repeatedKey(R"({"a": {"b": "}", "c": [{"b": 1}, {"b": 2}]}, "b": "a\":"})"));
  // The value "\\" is an escaped backslash, so the quote after it does end the string. The second
  // "c" has a space before its colon and must still be recognised.
  EXPECT_EQ(G_Fun::repeatedKey(R"([{"a": 1, "b": {"c": "\\", "d": 1, "c" : 2}}])"), "c");
  Faults faults;
  const auto assets = platform::assetsFolder().str();
  // Walks all assets, not just the tables, and scans the raw text: once parsed, an object holds a
  // key a single time and the repetition can't be seen any more.
  for (const auto& file : std::filesystem::recursive_directory_iterator(assets)) {
    if (file.path().extension() != ".json") continue;
    std::ifstream in(file.path());
    const std::string all{std::istreambuf_iterator<char>(in), {}};
    if (const Text key = G_Fun::repeatedKey(all)) faults.add(file.path(), key.str(), "repeated");
  }
}

// The catalogue makes further entries from its rows and from other tables: all names stay unique.
TEST(Tables, CatalogueNamesStayUniqueWithTheMadeOnes) {
  Faults faults;
  std::map<std::string, std::string> owner;
  // Claims a name for a row. The first claimant stays in owner with its file and row, so the fault
  // can name both sides of a clash.
  auto take = [&](const std::string& name, const std::string& file, std::string_view row) {
    auto [it, isNew] = owner.emplace(name, file + " " + std::string(row));
    if (!isNew) faults.add(file, row, "makes \"" + name + "\", which " + it->second + " has");
  };
  // All real names are claimed before any made one. If 灵草 makes 灵草种子 and a row already has that
  // name, the fault falls on the row that makes the second one.
  for (const auto& [id, row] : rows(kItems)) take(text(row, "name"), kItems, id);
  // One row can make several entries. These conditions have to follow those of the catalogue: if
  // they drift apart, the test claims names that the game doesn't make or overlooks some that it
  // does.
  for (const auto& [id, row] : rows(kItems)) {
    std::string name = text(row, "name"), type = text(row, "type"), key = text(row, "AddKey");
    if (flag(row, "ZhongZhi")) take(name + "种子", kItems, id);
    if (kArtKinds.count(type)) take(name + "碎片", kItems, id);
    // A pill gets a recipe only if it has an effect and materials, and if its effect contains none
    // of the three excluded words. find() looks for a part of the key, so a longer key with such a
    // word is left out too.
    if (type == "丹药" && !key.empty() && !list(row, "MatK").empty() &&
        key.find("炼体速度") == key.npos && key.find("修真速度") == key.npos &&
        key.find("难度") == key.npos)
      take(name + "丹方", kItems, id);
  }
  for (const auto& [id, row] : rows("100/config_lianqi.json")) {
    // The story's plain blade is a recipe too, and keeps its own entry.
    if (text(row, "name") != "青钢剑") take(text(row, "name"), "100/config_lianqi.json", id);
    // The blueprint is claimed for 青钢剑 as well; the exception above covers only the plain name.
    take(text(row, "name") + "图纸", "100/config_lianqi.json", id);
  }
  for (const auto& [id, row] : rows(kTalents)) {
    take(text(row, "name"), kTalents, id);
    take(text(row, "name") + "精魄", kTalents, id);
  }
  // One name for each realm, taken from the stages of type 1. emplace keeps the first stage of a
  // realm, and substr(0, 6) keeps two Chinese characters of three UTF-8 bytes each: 炼气一重天 becomes
  // 炼气.
  std::map<int, std::string> tiers;
  for (const auto& [id, row] : rows(kRealms))
    if (number(row, "type") == 1)
      tiers.emplace(int(number(row, "JJ_Idx")), text(row, "name").substr(0, 6));
  for (const auto& [tier, realm] : tiers) {
    // Has to come before kNumerals[tier], which has entries up to 10 only. Realm 0 would find 零,
    // but it is no realm either.
    if (tier < 1 || tier > 10) {
      faults.add(kRealms, realm, "is no realm from 1 to 10");
      continue;
    }
    std::string numeral = kNumerals[tier];
    // Realm 3 makes 三阶补天石, 三阶食材 and 三阶炼器符.
    for (std::string end : {"阶补天石", "阶食材", "阶炼器符"}) take(numeral + end, kRealms, realm);
    // Each element gives two names for each realm, for example 三阶火灵石 and 三阶火之钥.
    for (const std::string& element : elements())
      for (std::string end : {"灵石", "之钥"}) take(numeral + "阶" + element + end, kRealms, realm);
    // The ending changes with realm 5: realm 4 still makes a 套装, realm 5 an 装备.
    take(realm + (tier < 5 ? "套装" : "装备"), kRealms, realm);
    take("天谕之书" + std::to_string(tier), kRealms, realm);
    // These count from 1 beginning with realm 4, so realm 10 makes 古董玩物7.
    if (tier > 3) take("古董玩物" + std::to_string(tier - 3), kRealms, realm);
  }
}

// Such lists are read side by side: entry i on the left belongs to entry i on the right. Two empty
// lists agree and pass.
TEST(Tables, ListsThatBelongTogetherHaveOneLength) {
  Faults faults;
  // Names a table and two list fields of the same row.
  struct Pair {
    std::string file, left, right;
  };
  // bigJJ stands here twice, so that its two partner lists both match it and thereby each other. A
  // new pair of lists needs just one more line.
  for (const Pair& p : std::vector<Pair>{{kItems, "placeFrom", "placeRate"},
                                         {kItems, "MatK", "MatV"},
                                         {kItems, "QH_K", "QH_V"},
                                         {kItems, "N_AddK", "N_AddV"},
                                         {kItems, "bigJJ", "b_rate"},
                                         {kItems, "bigJJ", "b_num"},
                                         {"100/config_lianqi.json", "AddK", "AddV"},
                                         {"100/config_lianqi.json", "MatK", "MatV"},
                                         {"100/config_zm_npc.json", "join_k", "join_v"},
                                         {kPersons, "m_aryTF_N", "m_aryTF_LV"},
                                         {kTalents, "AddK", "AddV"},
                                         {"General/config_wuhang.json", "n_list", "n_rate"},
                                         {"General/config_chenghao.json", "get_k", "get_v"},
                                         {"General/config_f_qiyu.json", "AddKey", "AddV"}})
    for (const auto& [id, row] : rows(p.file))
      if (list(row, p.left).size() != list(row, p.right).size())
        faults.add(p.file, id, p.left + " and " + p.right + " differ in length");
}

TEST(Tables, CatalogueHasWhatTheGameAsksFor) {
  Faults faults;
  auto items = byName(kItems);
  // Reports a name that isn't in the catalogue or has another type. It uses find(), since
  // operator[] would add the unknown name to items, and the loop over all items below would then
  // meet it as a row.
  auto needs = [&](const std::string& name, const std::string& type) {
    auto it = items.find(name);
    if (it == items.end()) faults.add(kItems, name, "missing");
    else if (text(it->second, "type") != type) faults.add(kItems, name, "is no " + type);
  };
  for (auto [name, type] :
       std::vector<std::pair<std::string, std::string>>{{"灵草", "植物"},
                                                        {"陨铁", "矿石"},
                                                        {"灵石", "货币"},
                                                        {"绑定灵石", "货币"},
                                                        {"普通攻击", "武技"},
                                                        {"基础内功", "内功"},
                                                        {"基础心法", "心法"},
                                                        {"妹妹的鼓励！", "道具"},
                                                        {"疗伤丹", "丹药"},
                                                        {"洛阳铲", "任务"}})
    needs(name, type);
  // count() comes first for the same reason; a name that isn't there has already been reported by
  // needs().
  for (std::string name : {"灵草", "陨铁"})
    if (items.count(name) && number(items[name], "buyLS") <= 0)
      faults.add(kItems, name, "has no price in spirit stones");
  if (items.count("普通攻击") && text(items["普通攻击"], "explain").empty())
    faults.add(kItems, "普通攻击", "has no description");

  // A story outcome of this name is meant, not a thing to put into the bag.
  for (std::string word : {"铜钱", "行动力", "好友度", "立场", "恢复气血", "炼体增加", "修真增加",
                           "好友给予", "缴纳保护费", "帮忙_铜钱", "战斗", "炼体", "修真", "休息"})
    if (items.count(word) && !text(items[word], "type").empty())
      faults.add(kItems, word, "is an outcome of the story and can't be a thing");

  // Holds type and realm run together, such as "武器1", and is compared with the wanted combinations
  // after the loop.
  std::set<std::string> worn;
  for (const auto& [name, row] : items) {
    std::string type = text(row, "type");
    if (text(row, "explain").empty()) faults.add(kItems, name, "has no description");
    // Materials have to be catalogue rows. Names ending in 阶食材 are let through because they are
    // made for each realm and have no row in this file.
    for (std::string list : {"MatK", "QH_K"})
      for (const std::string& part : texts(row, list))
        if (!items.count(part) && !part.ends_with("阶食材"))
          faults.add(kItems, name, "is made of " + part + ", unknown");
    if (!kWornKinds.count(type)) continue;
    if (text(row, "AddKey").empty() || number(row, "AddValue") <= 0 || number(row, "buyMoney") <= 0)
      faults.add(kItems, name, "is worn, but has no effect or no price");
    // A piece without JJ_Idx counts for realm 1. The cast to int matters: to_string of a double
    // would give "1.000000" and match nothing below.
    worn.insert(type + std::to_string(int(number(row, "JJ_Idx", 1))));
  }
  for (const std::string& type : kWornKinds)
    for (std::string tier : {"1", "2"})
      if (!worn.count(type + tier)) faults.add(kItems, type, "has no piece of realm " + tier);
}

// Both tracks cover every experience once, nine stages to a realm; the caps begin with stage 18.
TEST(Tables, RealmsHaveNoGaps) {
  Faults faults;
  // Lives outside the loop over the tracks, so a stage name has to be unique across both of them.
  std::set<std::string> names;
  auto items = byName(kItems);
  for (int track : {0, 1}) {
    // The end of the previous stage. It starts at 0, which forces the first stage of each track to
    // begin there.
    double to = 0;
    int stage = 0;
    // The rows are taken in the order in which the table gives them, and every check below depends
    // on it: a stage in the wrong place breaks the chain of from and to as well as the count.
    for (const auto& [id, row] : rows(kRealms)) {
      if (number(row, "type") != track) continue;
      ++stage;
      if (!names.insert(text(row, "name")).second) faults.add(kRealms, id, "has a name twice");
      if (number(row, "from") != to) faults.add(kRealms, id, "doesn't begin where the last ended");
      to = number(row, "to");
      // A stage has to end above its beginning and below 2^31, so that the value fits a signed
      // 32-bit integer.
      if (to <= number(row, "from") || to >= 2147483648.0) faults.add(kRealms, id, "has a bad end");
      if (number(row, "sub_jj") != stage) faults.add(kRealms, id, "is out of order");
      // Whole-number division gives nine stages to a realm: stage 9 gives 8 / 9 + 1 = 1, stage 10
      // gives 9 / 9 + 1 = 2.
      if (number(row, "JJ_Idx") != (stage - 1) / 9 + 1)
        faults.add(kRealms, id, "has a wrong realm");
      // Checked in both directions: stages up to 17 begin at 9999 or less, and from 18 on they
      // begin above it. Since stages join without a gap, stage 17 has to end above 9999.
      if ((number(row, "from") > 9999) != (stage >= 18)) faults.add(kRealms, id, "is a wrong cap");
      if (stage == 18 && to != 12000) faults.add(kRealms, id, "has to end at 12000");
      // Pills are checked on track 1 from stage 18 on; all other rows are done here.
      if (track == 0 || stage < 18) continue;
      if (!items.count(text(row, "yaoK")) || number(row, "yaoV") < 1)
        faults.add(kRealms, id, "asks for no pill that exists");
    }
    // At least seven whole realms, 7 * 9 = 63. A track of 64 stages fails because its last realm
    // is incomplete.
    if (stage < 63 || stage % 9) faults.add(kRealms, "-", "has no whole number of realms");
  }
  for (std::string name : {"炼气一重天", "筑基一重天"})
    if (!names.count(name)) faults.add(kRealms, name, "missing");
}

TEST(Tables, BandsCoverEveryValue) {
  Faults faults;
  const std::string aptitudes = "General/config_zhizi.json",
                    stances = "General/config_LiChang.json";
  std::set<std::string> names;
  // Same chain as for the realms: each band begins exactly where the last one of its track ended,
  // the first at 0, and the last has to reach 1000 or more.
  for (int track : {0, 1}) {
    double to = 0;
    for (const auto& [id, row] : rows(aptitudes)) {
      if (number(row, "type") != track) continue;
      if (number(row, "from") != to)
        faults.add(aptitudes, id, "doesn't begin where the last ended");
      if (!names.insert(text(row, "name")).second) faults.add(aptitudes, id, "has a name twice");
      to = number(row, "to");
    }
    if (to < 1000) faults.add(aptitudes, "-", "ends too early");
  }
  // Here both ends belong to the band, so neighbours must not share a number: with -100 to 0 and 0
  // to 100, the value 0 would get two hits. Whole numbers alone are tried, so bands ending at 10
  // and beginning at 11 leave no gap.
  for (int value = -100; value <= 100; ++value) {
    int hits = 0;
    for (const auto& [id, row] : rows(stances))
      hits += number(row, "from") <= value && value <= number(row, "to");
    if (hits != 1) faults.add(stances, std::to_string(value), "lies in no band, or in several");
  }
  const std::string levels = "General/config_wugongLV.json";
  json::object level = rows(levels);
  if (level.size() != 10) faults.add(levels, "-", "needs exactly ten levels");
  // Ten entries and the keys "1" to "10" all present together rule out any other key. contains()
  // is asked first so that operator[] doesn't add a level.
  for (int i = 1; i <= 10; ++i)
    if (!level.contains(std::to_string(i)) || number(level[std::to_string(i)], "needExp") < 14)
      faults.add(levels, std::to_string(i), "missing, or learned in no time");
}

TEST(Tables, ArtsAreKnownToTheCatalogueUnderTheirKind) {
  Faults faults;
  auto items = byName(kItems);
  std::set<std::string> names;
  // Kept as double because ids with a fraction occur: 12 and 12.5 are two different arts here.
  std::set<double> ids;
  for (const auto& [key, row] : rows(kArts)) {
    std::string name = text(row, "m_sName");
    // A row without an id gets -1 and so fails the test for ids below 1.
    double id = number(row, "fA_ID", -1);
    if (!names.insert(name).second) faults.add(kArts, key, name + " stands there twice");
    if (!ids.insert(id).second || id < 1) faults.add(kArts, key, "has no id of its own");
    bool isInner = number(row, "m_sType") == 1;
    // Inner arts need no target. The others need a number of targets or have to aim at their user.
    if (!isInner && number(row, "uTargetNum") < 1 && !flag(row, "isTargetSelf"))
      faults.add(kArts, key, name + " has no target");
    double damage = 0;
    for (const char* rate : {"m_fBodyAtk_BodyRate", "m_fBodyAtk_MofaRate", "m_fMofaAtk_BodyRate",
                             "m_fMofaAtk_MofaRate"})
      damage += number(row, rate);
    bool isHeal = number(row, "m_fAddHp_MofaRate") + number(row, "m_fAddHp_BodyRate") > 0;
    // An art that heals must do no damage by any of the four rates and must be allowed to aim at
    // its own side.
    if (isHeal && (damage > 0 || !flag(row, "isTargetSameTeam")))
      faults.add(kArts, key, name + " heals and hurts");
    // Arts with a fraction in their id and 待机 need no catalogue entry. The skip stands this far
    // down so that they still go through the checks on name, id, target and healing.
    if (id != int(id) || name == "待机") continue;
    // The basic attack is called 普攻 in the art table but 普通攻击 in the catalogue, so it has to be
    // translated for the lookup.
    auto it = items.find(name == "普攻" ? "普通攻击" : name);
    if (it == items.end()) {
      faults.add(kArts, key, name + " has no entry in the catalogue");
      continue;
    }
    std::string type = text(it->second, "type");
    bool isSpell = flag(row, "isMoFaAction");
    // An inner art may be either of two types. Any other has exactly one right type, which
    // isMoFaAction decides.
    if (isInner ? type != "内功" && type != "心法" : type != (isSpell ? "法术" : "武技"))
      faults.add(kArts, key, name + " is called " + type);
    if (type == "内功" && number(row, "m_fLianTiRate") <= 0)
      faults.add(kArts, key, name + " trains no body");
    if (type == "心法" && number(row, "m_fXiuZhenRate") <= 0)
      faults.add(kArts, key, name + " trains no mind");
  }
  // The way back: each art of the catalogue needs a row in the art table. 普通攻击 is left out because
  // its row there has the other name.
  for (const auto& [name, row] : items)
    if (kArtKinds.count(text(row, "type")) && name != "普通攻击" && !names.count(name))
      faults.add(kItems, name, "is an art that nobody can do");

  auto arts = byName(kArts, "m_sName");
  if (number(arts["普攻"], "fA_ID") != 1) faults.add(kArts, "普攻", "needs the id 1");
  if (number(arts["待机"], "fA_ID") != 199 || !flag(arts["待机"], "isTargetSelf") ||
      !flag(arts["待机"], "isTargetSameTeam"))
    faults.add(kArts, "待机", "needs the id 199 and itself as target");

  // Art ids for which a bonus key with a fraction has been seen.
  std::set<int> perLevel;
  for (const auto& [key, row] : rows(kBonuses)) {
    // The row key itself is the number. stod throws on a key that doesn't start with one, which
    // ends this test at once.
    double id = std::stod(std::string(key));
    // The whole part names the art, so 12 and 12.5 both belong to art 12.
    if (!ids.count(int(id))) faults.add(kBonuses, key, "belongs to no art");
    // An art may have a plain bonus and one with a fraction, such as 12 and 12.5. A further 12.7
    // is a fault, because insert() finds 12 taken.
    if (id != int(id) && !perLevel.insert(int(id)).second)
      faults.add(kBonuses, key, "is a second growth of one art");
    if (number(row, "per_hp_add") < 0) faults.add(kBonuses, key, "kills its owner");
  }
}

TEST(Tables, PersonsKnowOnlyWhatExists) {
  Faults faults;
  auto items = byName(kItems);
  auto talents = byName(kTalents);
  auto traits = byName("General/config_XingGe.json");
  // 标准人物 is taken from the start, so a person with this name is reported as a duplicate.
  std::set<std::string> names = {"标准人物"};
  int players = 0;
  for (const auto& [key, row] : rows(kPersons)) {
    std::string name = personName(row);
    if (!names.insert(name).second) faults.add(kPersons, key, name + " stands there twice");
    if (key == "10000000") faults.add(kPersons, key, "is the key of the online player");
    // Together with the count after the loop, this makes 秦天 the one and only player.
    if (flag(row, "m_bIsPlayer")) {
      ++players;
      if (name != "秦天") faults.add(kPersons, key, "the player is called 秦天");
    }
    if (number(row, "m_uBodyExp") <= 0 || number(row, "m_uXiuZhenExp") <= 0)
      faults.add(kPersons, key, name + " has no strength");
    // Each slot accepts arts of one kind, judged by the type in the catalogue and not by the art
    // table.
    for (auto [slot, kind] :
         std::vector<std::pair<std::string, std::string>>{{"m_sWaiGong1", "武技"},
                                                          {"m_sWaiGong2", "法术"},
                                                          {"m_sZhuNeiG", "内功"},
                                                          {"m_sFuNeiG", "心法"}}) {
      // An empty slot is allowed and means that there is nothing to check.
      if (text(row, slot).empty()) continue;
      auto [art, level] = artAndLevel(text(row, slot));
      if (!items.count(art) || text(items[art], "type") != kind)
        faults.add(kPersons, key, name + " uses " + art + ", which is no " + kind);
      // Just digits may follow the dash. A slot that ends in its dash gives an empty level and is
      // reported too.
      if (level.empty() || level.find_first_not_of("0123456789") != level.npos)
        faults.add(kPersons, key, name + " has no level in " + text(row, slot));
    }
    for (const std::string& talent : texts(row, "m_aryTF_N"))
      if (!talents.count(talent)) faults.add(kPersons, key, name + " has no talent " + talent);
    std::string trait = text(row, "m_sXG4Data");
    if (!trait.empty() && !traits.count(trait))
      faults.add(kPersons, key, name + " can't be " + trait);
  }
  if (players != 1) faults.add(kPersons, "-", "needs exactly one player");
  for (std::string name : {"秦天", "妹妹", "阿飞", "vod", "薛颜", "罗宇浩", "叶知秋", "赌馆老板"})
    if (!names.count(name)) faults.add(kPersons, name, "missing");
  // Likes and dislikes refer to other traits by name, so renaming a trait means changing every
  // list that mentions it.
  for (const auto& [name, row] : traits)
    for (const char* feeling : {"xg_like", "xg_hate"})
      for (const std::string& other : texts(row, feeling))
        if (!traits.count(other))
          faults.add("General/config_XingGe.json", name, "knows no " + other);
}

// A shop is a person: its wares name a seller that the person file has.
TEST(Tables, AgesAreNumeralsThatThePopupCanRead) {
  Faults faults;
  const std::filesystem::path tables = platform::assetsFolder().str() + "/tables";
  for (const auto& entry : std::filesystem::recursive_directory_iterator(tables)) {
    // Takes the character files from any folder below tables, so a new one is checked without
    // being listed here.
    if (!entry.path().filename().string().starts_with("config_character")) continue;
    // rows() expects the path relative to the tables folder, while the iterator gives the full
    // one.
    const std::string file = entry.path().lexically_relative(tables).string();
    for (const auto& [key, row] : rows(file)) {
      const Text age = text(row, "age");
      // Reads the age as a number and writes it out again. An age that is misread, or that is
      // spelt differently from what numToString writes, doesn't come back the same. An empty age
      // passes.
      if (!age.empty() && numToString(ageToNumF(age)) != age)
        faults.add(file, key, "has the age " + age.str());
    }
  }
}

TEST(Tables, SellersArePersons) {
  Faults faults;
  // The shops that are no persons, and the price that each asks.
  const std::map<std::string, std::string> priceAt = {
      {"剧情-商城", "buyXY"},         {"神秘商人", "buyXY"},
      {"神秘商人2", "buyXY"},         {"三界商人", "buyLS"},
      {"三界商人2", "buyLS"},         {"三界商人3", "buyLS"},
      {"炼丹童子", "buyLS"},          {"积分商城", "buyScore"},
      {"青龙-材料 Lv.1", "buyLS"},    {"青龙-丹药 Lv.1", "buyMoney"},
      {"青龙-装备 Lv.1", "buyMoney"}, {"青龙-功法 Lv.1", "buyMoney"}};
  std::set<std::string> names;
  for (const auto& [key, row] : rows(kPersons)) names.insert(personName(row));
  for (const auto& [id, row] : rows(kItems))
    for (const std::string& seller : texts(row, "sellName")) {
      // The shops are looked up before the persons. Each asks its own price field, so 三界商人 needs a
      // buyLS above 0, and continue spares it the search among persons and the check of buyMoney.
      if (auto shop = priceAt.find(seller); shop != priceAt.end()) {
        if (number(row, shop->second) <= 0) faults.add(kItems, id, "has no price at " + seller);
        continue;
      }
      if (!names.count(seller)) faults.add(kItems, id, "is sold by " + seller + ", unknown");
      // Persons sell for buyMoney, so a thing sold both by a person and by a 三界商人 needs both
      // prices.
      if (number(row, "buyMoney") <= 0) faults.add(kItems, id, "is sold for nothing");
    }
}

TEST(Tables, OpeningTablesHoldTheWordsOfTheCode) {
  Faults faults;
  auto buffs = byName("Battle/config_battle_buff.json", "m_sName");
  for (std::string name : {"晕眩", "减速", "隐身", "感知"})
    if (!buffs.count(name)) faults.add("Battle/config_battle_buff.json", name, "missing");
  auto skills = byName("100/config_zm_skills.json");
  for (const auto& [name, row] : skills)
    if (list(row, "max_lv").empty() || list(row, "hard").empty())
      faults.add("100/config_zm_skills.json", name, "has no levels");
  if (!skills.count("炼器")) faults.add("100/config_zm_skills.json", "炼器", "missing");
  for (const auto& [id, row] : rows("General/config_wuhang.json")) {
    // Limits which names may appear; it doesn't demand that all three are there.
    if (!std::set<std::string>{"雷", "暗", "光"}.count(text(row, "name")))
      faults.add("General/config_wuhang.json", id, "is no element of a fight");
    // The shares have to add up to exactly 100, as 50 + 30 + 20 do. The comparison has no
    // tolerance, so shares with fractions can fail by rounding.
    double sum = 0;
    for (const json::value& rate : list(row, "n_rate")) sum += rate.to_number<double>();
    if (sum != 100) faults.add("General/config_wuhang.json", id, "has parts that make no whole");
  }
  auto titles = rows("General/config_chenghao.json");
  for (const auto& [id, group] : rows("General/config_total_rank.json")) {
    // The first place of ranking 3 is written "3-1", and some title has to hold exactly this text
    // in its get_v list. The cast to int keeps decimals out of it.
    std::string first = std::to_string(int(number(group, "idx"))) + "-1";
    bool isThere = false;
    for (const auto& [title, row] : titles)
      for (const std::string& value : texts(row, "get_v")) isThere |= value == first;
    if (!isThere) faults.add("General/config_total_rank.json", id, "has no title for its winner");
  }
  // One row with this platform is enough; the other rows may have any.
  bool isOtherWorld = false;
  for (const auto& [id, row] : rows("General/config_sever_info.json"))
    isOtherWorld |= text(row, "platform") == "YJ_Sever";
  if (!isOtherWorld) faults.add("General/config_sever_info.json", "-", "has no other world");
}
