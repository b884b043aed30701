#include "activities/huan_jing_ma.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "interact/character_manage.h"
#include "persons/rules/manage_person.h"
#include "progression/mind_line.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/main_screen/top_bar.h"
#include "ui/ui_manage.h"
#include "world/rules/finds.h"
#include "world/rules/player_move.h"

namespace {

constexpr const char* kInherited = "结束";
constexpr const char* kVoice = "未知";  // who speaks in the realm

bool hasInherited() { return ManageSave::GI()->getHJ_State().has(kInherited); }

void narrate(const Text& s) { ChatWindow::addText(ChatWindow::getDefaltCol(), s); }

void growOnBothTracks(int exp) {
  ChatWindow::addText(UI_Fun::yellow, format("你获得了 {0} 炼体经验 {0} 修真经验。", exp));
  XiuLianManage::GI()->AddXiuLian(JJEnum::修真, exp);
  XiuLianManage::GI()->AddXiuLian(JJEnum::炼体, exp);
}

}  // namespace

HuanJingMa& HuanJingMa::GI() {
  static HuanJingMa m_sHuanJingMa;  // the program's: a visit and a load begin anew
  return m_sHuanJingMa;
}

void HuanJingMa::Init() {
  GI().m_oData.Init();
  GI().ResetGuaiWuName();
}

const HuanJingOneData& HuanJingMa::presentTrial() const {
  const Ptr<HuanJingOneData> trial = m_oData.getD(Session::m_uChapterPart);
  if (!trial) throw GameError("no trial has the part " + std::to_string(Session::m_uChapterPart));
  return *trial;
}

void HuanJingMa::ReadyEnter() {
  if (hasInherited()) return showToast("你已经获得传承。");
  const Ptr<HuanJingOneData> trial = m_oData.drawTrial(ManageSave::GI()->getHJ_State());
  if (!trial) return logError("config_huanjing.json has no trial to enter");
  Manage::GI()->SetNowC_Part(make<PlayerMoveC>(trial->part), true);
  ChatWindow::addText(UI_Fun::yellow, "未知：欢迎来到 " + trial->name + " 幻境。");
}

void HuanJingMa::Enter() {
  addResult.clear();
  addRand.clear();
  if (Ref<StateTopMa> bar = StateTopMa::GI()) bar->Show(false);
}

void HuanJingMa::Leave() { Manage::GI()->SetNowC_Part(make<PlayerMoveC>(2, 0, -2), true); }

void HuanJingMa::Select(const Text& s) {
  constexpr int kEvenChance = 50;
  const Text plain = "幻境_", silent = "幻境_结果_";
  const bool isSilent = s.has(silent);
  const Text choice = s.sub((isSilent ? silent : plain).length());
  if (choice == "果实") return eat();
  if (choice == "获得传承") return end();
  if (choice == "幻影交谈") return judge();
  if (choice == "放过") {
    return UIManage::GI()->ShowCenterText("小男孩对你做个鬼脸，仍然向你袭来！", true);
  }
  if (choice == "赌") gamble();
  if (choice == "赌" || choice == "父母" || choice == "妹妹") addRand.add(kEvenChance);
  addResult.add(choice);
  if (!isSilent) ChatWindow::addText(ChatWindow::getEnterPlaceS("你选择了 【" + choice + "】。"));
}

void HuanJingMa::judge() {
  const HuanJingOneData& trial = presentTrial();
  const bool isPassed = trial.judge(addResult, addRand);
  logDebug("幻影交谈 " + join(addResult, " ").str() + (isPassed ? " true" : " false"));
  if (!isPassed) return narrate("幻影对你毫无表示就离开了。你应该是没有通过考验。");
  ChatWindow::addText(UI_Fun::yellow, "幻影：恭喜，你已经通过了 " + trial.name + " 幻境。");
  ManageSave::GI()->SaveHJ(trial.name);
}

void HuanJingMa::gamble() {
  constexpr int kPrize = 200000;
  if (!G_Fun::getIsRandIn(40)) return narrate("买定离手，经过一阵博弈，最终你失败了。");
  narrate("买定离手，经过一阵博弈，最终你胜利了。");
  player().saveTongQian(player().m_uTongQian + kPrize);
  ChatWindow::addText(ChatWindow::getYaoQingMaS(kPrize));
}

void HuanJingMa::eat() {
  player().m_uPD_NowHP = player().m_uPD_NowMP = -1;
  if (G_Fun::getIsRandIn(80)) return narrate("你吃了该果实，感觉疲劳都消失了。");
  narrate("你吃了该果实，感觉自己修为有一定的涨幅。");
  growOnBothTracks(30);
}

void HuanJingMa::end() {
  constexpr int kInheritance = 4000;
  if (hasInherited()) return showToast("你已经获得传承。");
  ChatWindow::addText(UI_Fun::magenta,
                      "你融浴在能量球中，意识渐渐模糊，等你醒来，感觉自己全身充满了神奇的力量！");
  growOnBothTracks(kInheritance);
  showToast(format("你获得了 {0} 炼体经验", kInheritance));
  showToast(format("你获得了 {0} 修真经验", kInheritance));
  ManageSave::GI()->SaveHJ(kInherited);
}

void HuanJingMa::ChooseXJ(bool isGood) {
  const int change = isGood ? 10 : -10;
  player().setXJ(player().getXJ() + change);
  ChatWindow::addText(mindLine("", change));
}

void HuanJingMa::OpenBox() {
  const Ptr<explainsData> find = drawFind("幻境");
  if (!find || isBlankFind(*find)) return;
  narrate("你好像获得了什么。");
  ChatWindow::addText(UI_Fun::cyan, findText(*find));
  bookFind(player(), *find);
  logDebug("the box held " + find->name.str());
}

void HuanJingMa::TiShi() const {
  ChatWindow::addText(ChatWindow::getEnterPlaceS(
      "目前在 " + presentTrial().name +
      " 幻境中，如果遇到困难或者想离开了，点击右上角离开按钮可以随时回到原本世界。"));
}

void HuanJingMa::CheckState() const {
  if (hasInherited()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(kVoice, Text("你已经获得了传承。")));
  } else {
    const List<Text> passed = ManageSave::GI()->getHJ_State().keys();
    const Text progress = passed.empty() ? Text("你目前没有通过任何一个考验。")
                                         : "你已经通过了 " + join(passed, " ") + " 考验。";
    ChatWindow::addText(ChatWindow::getRoleSayS(
        kVoice,
        "此地最终传承乃吾多年修行之精华，需要通过善，恶，正，杀，赌，择，武所有考验者方可获得吾之传承。" +
            progress));
  }
  ChatWindow::addText(ChatWindow::getEnterPlaceS("不知道从哪里传来的声音渐渐消失了。"));
}

void HuanJingMa::RemovePD(const Text& id) { ExplorePosDataManage::GI()->RunPosD(id, true); }

Text HuanJingMa::genGuaiWuName() {
  constexpr int kLastTownId = 221;
  if (m_sGuaiWuName) return m_sGuaiWuName;
  List<Text> candidates = New;
  for (const auto& [name, one] : CharacterManage::GI()->getDicName()) {
    int id = 0;
    if (one->isRole && G_Fun::readInt(one->id, id) && id <= kLastTownId) candidates.add(name);
  }
  if (!candidates.empty()) m_sGuaiWuName = G_Fun::getListRand(candidates);
  return m_sGuaiWuName;
}

Ptr<CharacterOne_D> HuanJingMa::getGuaiWu() {
  const Text name = genGuaiWuName();
  if (!name) return nullptr;
  const Ptr<CharacterOne_D> monster = CharacterManage::GI()->getDByName(name)->Clone();
  monster->HJ_Name = "幻境怪物";
  return monster;
}
