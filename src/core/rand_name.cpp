#include "core/rand_name.h"

#include <mutex>

#include "base/log.h"
#include "core/lifetimes.h"
#include "core/random.h"

namespace {

const char* const sSurnames[] = {
    "褚",   "韩",   "戚",   "谢",   "窦",   "苏",   "秦",   "柳",   "沈",   "顾",   "叶",   "林",
    "萧",   "陆",   "白",   "江",   "楚",   "洛",   "云",   "莫",   "温",   "宋",   "唐",   "薛",
    "程",   "孟",   "裴",   "贺",   "霍",   "方",   "龙",   "石",   "凌",   "冷",   "风",   "花",
    "杜",   "燕",   "齐",   "魏",   "纪",   "卓",   "丁",   "殷",   "上官", "欧阳", "诸葛", "东方",
    "南宫", "西门", "皇甫", "独孤", "令狐", "公孙", "慕容", "司徒", "端木"};
const char* const sMaleNames[] = {
    "白",   "赤",   "凉",   "靖",   "剑",   "玄",   "墨",   "枫",   "渊",   "霆",   "朔",   "长风",
    "天佑", "云飞", "子轩", "浩然", "思远", "明轩", "承影", "断水", "惊鸿", "问天", "破军", "星河",
    "临渊", "听雨", "怀瑾", "修远", "景行", "慕白", "清玄", "元朗", "少卿", "伯言", "文昭", "守拙",
    "若虚", "致远", "鸿飞", "凌云", "归尘", "青山", "北辰", "南星", "西岭", "东来", "千里", "万钧",
    "九渊", "三思", "一鸣", "不凡", "无尘", "沧海", "松涛", "鹤鸣", "景明", "承志", "继业", "玉书",
    "维桢", "子昂", "安之", "从云", "道远", "观澜", "鲲鹏", "逍遥", "子谅", "有涯"};
const char* const sFemaleNames[] = {
    "仪",   "雪",   "苒",   "芸",   "薇",   "霜",   "瑶",   "岚",   "蕙",   "璃",   "婉",
    "萱",   "莺",   "绮",   "棠",   "黛",   "若兰", "清荷", "凝霜", "紫烟", "素心", "婉儿",
    "如烟", "采薇", "含笑", "梦瑶", "灵犀", "晚晴", "初月", "听雪", "映月", "秋水", "碧落",
    "青黛", "红袖", "静姝", "幽兰", "听琴", "落霞", "巧云", "知夏", "半夏", "画屏", "月华",
    "锦书", "疏影", "暗香", "云舒", "忆雪", "嘉淑", "海珺"};

template <size_t N>
Text oneOf(const char* const (&names)[N]) {
  return names[chance::next(0, int(N))];
}

// Every full name handed out in this game.
std::mutex nameLock;
Dic<Text, int> dic_ND = New;
ENDS_WITH(Game, dic_ND);

}  // namespace

namespace RandName {

List<Ptr<NameData>> Name(int num) {
  List<Ptr<NameData>> out = New;
  for (int i = 0; i < num; ++i) {
    int r = chance::next(0, 100);
    Ptr<NameData> one = New;
    one->isFeMale = r > 60;
    // With most names used up a repeat is better than none.
    constexpr int kTries = 1000;
    std::lock_guard guard(nameLock);
    for (int tries = 0; tries == 0 || dic_ND.has(one->fullName); ++tries) {
      if (tries == kTries) {
        logWarning("the names of one sex are used up: " + one->fullName.str() + " appears again");
        break;
      }
      one->SurName = oneOf(sSurnames);
      one->Name = one->isFeMale ? oneOf(sFemaleNames) : oneOf(sMaleNames);
      one->fullName = one->SurName + one->Name;
    }
    dic_ND.set(one->fullName, 0);
    out.add(one);
  }
  return out;
}

}  // namespace RandName
