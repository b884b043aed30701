// Which character and colour stand for a thing that has no picture.

#include <array>
#include <vector>

#include "base/utf8.h"
#include "engine/draw/look.h"

namespace {

constexpr Colour earth = rgb(0xB9925E);

uint32_t numberOf(std::string_view name) {
  uint32_t hash = 2166136261u;
  for (unsigned char byte : name) hash = (hash ^ byte) * 16777619u;
  return hash ^ hash >> 15;
}

bool isHan(char32_t c) { return c >= 0x3400 && c < 0xA000; }

std::vector<char32_t> hanOf(std::string_view text) {
  std::vector<char32_t> result;
  while (!text.empty())
    if (char32_t c = takeCharacter(text); isHan(c)) result.push_back(c);
  return result;
}

bool has(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }

std::string written(char32_t c) {
  std::string text;
  appendCharacter(text, c);
  return text;
}

// Endings that say what a thing is, whatever else its name speaks of.
struct Ending {
  std::string_view end, character;
};
constexpr Ending kEndings[] = {
    {"残卷", "书"}, {"残章", "书"}, {"残页", "书"}, {"碎片", "书"}, {"秘籍", "书"}, {"手札", "书"},
    {"图纸", "图"}, {"地图", "图"}, {"丹方", "方"}, {"配方", "方"}, {"种子", "种"}, {"精魄", "魄"},
    {"草药", "草"}, {"矿石", "矿"}, {"宝石", "玉"}, {"灵石", "石"}, {"晶石", "石"}, {"铜钱", "钱"},
    {"护甲", "甲"}, {"铠甲", "甲"}, {"头盔", "盔"}, {"客栈", "店"}, {"普攻", "拳"}, {"攻击", "拳"},
};

// Characters that tell on their own what a thing is: things first, then powers.
constexpr std::u32string_view kThings =
    U"剑刀枪戟矛棍棒斧锤弓弩箭鞭扇琴笛箫钟鼎炉镜印旗幡珠杖钩叉铃针伞甲袍衣裳衫裙靴鞋履冠帽盔戒镯佩链坠符"
    U"丹药丸散膏草花果参芝叶根藤竹木石玉晶矿铁铜金银沙土骨皮角牙鳞羽血米面饼肉鱼茶酒汤糖盐书卷谱图册信令牌"
    U"钥匙袋箱种魄魂铲油胆灯簪碗瓦锅袄笠绳扣粥鸡宵";
constexpr std::u32string_view kPowers = U"雷火冰水风毒剑刀拳掌指腿爪音影光星月气土木金";
constexpr std::u32string_view kPlaces =
    U"城镇村山峰谷林洞河湖海岛桥庙寺观塔楼阁殿府宫院堂铺店坊市门关营田井墓";

struct Kind {
  std::string_view kind, character;
};
constexpr Kind kKinds[] = {
    {"武器", "剑"}, {"铠甲", "甲"}, {"防具", "甲"}, {"鞋子", "靴"}, {"头盔", "盔"}, {"饰品", "佩"},
    {"灵器", "器"}, {"丹药", "丹"}, {"丹方", "方"}, {"内功", "气"}, {"心法", "气"}, {"武技", "拳"},
    {"法术", "术"}, {"碎片", "书"}, {"天赋", "赋"}, {"精魄", "魄"}, {"种子", "种"}, {"植物", "草"},
    {"矿石", "矿"}, {"宝石", "玉"}, {"灵玉", "玉"}, {"食物", "食"}, {"食材", "食"}, {"五行", "行"},
    {"钥匙", "钥"}, {"维修", "修"}, {"炼器", "炉"}, {"图纸", "图"}, {"任务", "令"}, {"剧情", "令"},
    {"商城", "宝"}, {"队友", "友"}, {"装备", "甲"}, {"悟道", "道"}, {"古玩", "古"}, {"材料", "材"},
    {"建筑", "屋"}, {"功法", "气"},
};

// Stand for persons whose name is only a number or a Latin word.
constexpr std::u32string_view kStrangers = U"道侠仙客隐剑云松鹤月山风";

}  // namespace

Colour sealColour(std::string_view name) {
  static constexpr std::array colours = {rgb(0x57796B), rgb(0x6D5A86), rgb(0x4D6B7E),
                                         rgb(0x5D5048), rgb(0x8A5A3C), rgb(0x3F6E70),
                                         rgb(0x7E4E5C), rgb(0x6B7148), rgb(0xA5483A)};
  // With this factor, those who often stand side by side differ.
  return colours[(numberOf(name) * 54431u >> 16) % colours.size()];
}

std::string sealCharacter(std::string_view name) {
  // A level before the name doesn't count: "1级 聚灵阵".
  const size_t blank = name.find(' ');
  if (blank != name.npos && name.front() >= '0' && name.front() <= '9') name.remove_prefix(blank);
  auto han = hanOf(name);
  return written(han.empty() ? kStrangers[numberOf(name) % kStrangers.size()] : han.front());
}

bool soundsLikeThing(std::string_view name) {
  for (auto& [end, character] : kEndings)
    if (name.ends_with(end)) return true;
  // Two characters are rather a person: 陆剑. And a success isn't an art.
  auto han = hanOf(name);
  return han.size() > 2 && !name.ends_with("成功") &&
         has(U"剑刀枪弓丹药散膏草花符甲袍靴盔冠戒佩书卷诀经功术法果酒茶矿", han.back());
}

std::string tileCharacter(std::string_view name, const SpriteHint& hint) {
  for (auto& [end, character] : kEndings)
    if (name.ends_with(end)) return std::string(character);
  auto han = hanOf(name);
  // In Chinese the last word names the thing: a 松纹木剑 is a sword, not wood.
  if (!han.empty() && has(kThings, han.back())) return written(han.back());
  bool art = hint.kind == "内功" || hint.kind == "心法" || hint.kind == "武技" ||
             hint.kind == "法术" || name.ends_with("诀") || name.ends_with("经") ||
             name.ends_with("功") || name.ends_with("法") || name.ends_with("术");
  std::u32string_view telling = art ? kPowers : hint.kind == "建筑" ? kPlaces : kThings;
  for (std::u32string_view set : {telling, kPowers, kPlaces})
    for (auto c = han.rbegin(); c != han.rend(); ++c)
      if (has(set, *c)) return written(*c);
  for (auto& [kind, character] : kKinds)
    if (hint.kind == kind) return std::string(character);
  if (art) return "气";
  return han.empty() ? "物" : written(han.back());
}

Colour tileColour(std::string_view name, const SpriteHint& hint) {
  auto byWord = [](char32_t c) -> std::optional<Colour> {
    if (has(U"天金仙神极宝钱5", c)) return palette::gold;
    if (has(U"地雷魄魂紫珍4", c)) return palette::violet;
    if (has(U"水冰心书方蓝3", c)) return palette::azure;
    if (has(U"木风草花叶竹藤果参芝种绿2", c)) return palette::jade;
    if (has(U"火炎血赤红6789", c)) return mix(palette::cinnabar, palette::text, 0.15f);
    if (has(U"土沙矿石皮骨", c)) return earth;
    if (has(U"凡人普黄灰01", c)) return palette::quiet;
    return {};
  };
  for (std::string_view grade = hint.grade; !grade.empty();)
    if (auto colour = byWord(takeCharacter(grade))) return *colour;
  std::string character = tileCharacter(name, hint);
  std::string_view rest = character;
  if (auto colour = byWord(takeCharacter(rest))) return *colour;
  static constexpr std::array grades = {palette::quiet, palette::jade, palette::azure,
                                        palette::gold, palette::violet};
  return grades[numberOf(name) % grades.size()];
}
