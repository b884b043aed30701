#include "story/epilogue.h"

#include "base/type_of.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "story/story_windows.h"
#include "ui/scene_tools.h"
#include "ui/windows.h"

namespace {

// How many the page holds; after a defeat it also says how to go on.
int mostFates(bool isWon) { return isWon ? 7 : 5; }
constexpr float kRow = 86;
constexpr double kFriendship = 50;  // from here on somebody is a friend

struct EpilogueList : Record {
  Dic<Text, Ptr<EpilogueOne>> data = New;
  FIELDS(EpilogueList, data)
};

// How long the player has lived in the story, as its page begins.
Text timeLived() {
  if (Manage::m_uNowChapter == 1) return "三十一天";
  const int months = TimeManage::GI().getTimeD()->getNum() / 30;
  return format("来歪柳镇 {0} 个月", months);
}

Text moneyKept(double copper) {
  if (Manage::m_uNowChapter == 1) return toText(toInt64(copper)) + " 文";
  return toText(toInt64(copper / 1000)) + " 两";
}

List<Text> companions() {
  List<Text> names = New;
  for (const Ptr<PDDuiWuData>& one : player().getAryDW()) names.add(one->n);
  return names;
}

Text deeds() {
  const Ptr<M_PData> hero = ManagePerson::GI()->m_oPlayerPD;
  int arts = 0, friends = 0;
  static const List<Text> kStartingArts = {"普攻", "基础内功", "基础心法"};
  for (const auto& [kind, list] : hero->getDicPD_BagWG()) {
    for (const Ptr<PDWuGongData>& art : list) arts += !kStartingArts.has(art->lsName);
  }
  for (const Text& name : ManageSave::GI()->SD->m_dicD.keys()) {
    friends += ManageSave::GI()->getFriend(name) >= kFriendship;
  }
  Text out = format("{0}，你练到了{1}，会 {2} 门功夫，", timeLived(),
                    XiuLianJingJie::GI()->getColorS(hero, false), arts);
  out = out + (friends ? format("交了 {0} 个朋友，", friends) : Text("没交上朋友，"));
  out = out + "兜里有 " + moneyKept(hero->m_uTongQian) + "。";
  const List<Text> party = companions();
  return party.empty() ? out : out + "站在你身边的，是" + join(party, "、") + "。";
}

// Who is remembered: those at the player's side, then the others, most important first.
List<Ptr<EpilogueOne>> fates(bool isWon) {
  const SaveData& saved = *ManageSave::GI()->SD;
  const auto fits = [&](const EpilogueOne& one) {
    for (const Text& flag : one.flags) {
      if (!saved.m_listFuBenCondi.has(flag)) return false;
    }
    return true;
  };
  const List<Text> party = companions();
  List<Text> told = New;
  List<Ptr<EpilogueOne>> out = New;
  const int chapter = Manage::m_uNowChapter;
  const auto table = G_Fun::loadTable<EpilogueList>(
      chapter == 1 ? Text("/config_epilogue.json")
                   : format("/{0}/config_epilogue_{0}.json", chapter));
  for (const bool isBeside : {true, false}) {
    for (const auto& [id, one] : table->data) {
      if (party.has(one->name) != isBeside || !fits(*one)) continue;
      if (told.has(one->name) || out.count() == mostFates(isWon)) continue;
      told.add(one->name);
      if (isWon ? one->won : one->lost) out.add(one);
    }
  }
  return out;
}

}  // namespace

void Epilogue::onStart() {
  m_oDeeds->setText(deeds());
  int number = 0;
  for (const Ptr<EpilogueOne>& one : fates(isWon)) {
    Object& row = G_Fun::addRow(number++, m_oFate, m_oFates, {{0, 0}, kRow});
    row.find("portrait")->need<Sprite>().setSprite(one->name);
    row.find("text")->need<Label>().setText(isWon ? one->won : one->lost);
  }
  // It stands in the middle of the room above the button, or above the words on how to go on.
  const float lowest = m_oFates->position().y - kRow * (float(number) - 0.5f);
  const float free = lowest - (isWon ? -460.f : -290.f);
  object()->setY(object()->position().y - std::max(0.f, free / 2));
}

void ChapterEnd::onCreate() {
  // After whatever led here has shown the map again.
  delay(0.01f, [] { Manage::GI()->HideExploreWin(); });
  m_oGo->setCB([this] {
    ShowSecondOpening();
    object()->destroy();
  });
}

void ShowSecondStartWin() { openWindow<ChapterEnd>({.file = "story/chapter_end"}); }
