// What the words of a step make happen.
#include "activities/illusion.h"
#include "base/log.h"
#include "battle/post_cb_data.h"
#include "core/kv.h"
#include "core/not_built.h"
#include "core/root/time_end_click.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "faction/shi_li_ma.h"
#include "interact/character_win.h"
#include "interact/move_words.h"
#include "persons/dw_ma.h"
#include "persons/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"
#include "world/explore_manage.h"
#include "world/fu_ben.h"

namespace {

constexpr const char* kFights[] = {"战斗", "请教", "进攻据点", "被攻击", "围攻据点"};

bool isFightWord(const Text& name) {
  return std::any_of(std::begin(kFights), std::end(kFights),
                     [&](const char* one) { return name == one; });
}

// The day ends behind the curtain of the night, as if the player had touched it.
void sleep() {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return TimeManage::GI().DayEnd();
  if (ui->m_oParent->below<TimeEndClick>()) return;
  Object* night = spawn("day_end", ui->m_oParent.get());
  ui->ShowCenterGo(night, false);
  TimeEndClick* curtain = &night->need<TimeEndClick>();
  curtain->delay(0.02f, [curtain] { curtain->onClick(); });
}

bool isNumber(const Text& typed) {
  int number;
  return G_Fun::readInt(typed, number);
}

// Words of features that are still to come; a press that asks for one is answered.
const char* awaited(const Text& name) {
  static constexpr struct {
    const char *word, *feature;
  } kAwaited[] = {
      {"进入幻境", "illusion realm of the story"},
      {"幻境扬善", "illusion realm of the story"},
      {"幻境杀戮", "illusion realm of the story"},
      {"幻境提示", "illusion realm of the story"},
      {"查看幻境圆柱", "illusion realm of the story"},
      {"打开幻境宝箱", "illusion realm of the story"},
      {"移除", "illusion realm of the story"},
      {"联合", "policies for taken cities (ShiLiMa::StormCity)"},
      {"压制", "policies for taken cities (ShiLiMa::StormCity)"},
      {"降服", "policies for taken cities (ShiLiMa::StormCity)"},
      {"劫掠", "policies for taken cities (ShiLiMa::StormCity)"},
      {"历练验证确定", "codes of trials (WS_FreeFB_YZM)"},
      {"fs_主角改名", "renaming the player (WS_FreeUseGoods)"},
      {"副本-领取奖励", "rewards of idle trials (WS_FreeFB_SaoDang)"},
  };
  for (const auto& one : kAwaited) {
    if (name == one.word) return one.feature;
  }
  return nullptr;
}

}  // namespace

Text CharacterWin::cellKey() const { return m_oCOD ? CellKey::getPosS(m_oCOD->m_vPos) : Text(""); }

void CharacterWin::getReward(const Text& name, float num, int idx, const Ptr<MC_ActionOne_D>& d,
                             int getOneIdx) {
  if (getOneIdx == 0) {
    const Text gained = ChatWindow::getRewardS_4Goods(d, title_, {}, true);
    if (gained) ChatWindow::addText(gained);
  }
  if (!storyReward(name, idx, d)) return;
  getReward4ThirdPart(name, num, idx, d, getOneIdx);
  if ((name == "历练验证确定" && !isNumber(m_sInput)) || (name == "fs_主角改名" && !m_sInput)) {
    showToast("输入错误");
  } else if (const char* feature = awaited(name)) {
    notBuiltTap(feature);
  }
  // The words of the online world, of sects, friends and instances follow here.
  if (!Manage::isStory()) notBuilt("words of the online world in the popup");
}

void CharacterWin::getReward4ThirdPart(const Text& name, float, int, const Ptr<MC_ActionOne_D>&,
                                       int) {
  if (name == "第三章结束") showWindow("ShowThirdEndWin");
}

void CharacterWin::getReward4A_CB(const Text&, const Ptr<MC_ActionOne_D>& d, int) {
  if (d->a_cb_type) notBuiltTap("events of random maps (FB_Ma)");
}

// False when nobody else may hear of the word.
bool CharacterWin::storyReward(const Text& name, int idx, const Ptr<MC_ActionOne_D>& d) {
  CharacterManage& all = *CharacterManage::GI();
  Ref<XiuLianManage> training = XiuLianManage::GI();
  Ref<Manage> root = Manage::GI();
  if (name == "帮派准备就绪") player().AddChengHao(name);
  if (name == "派遣") {
    if (!Manage::isStory()) return false;
    showWindow("ShowShiLiGo", cellKey(), Ref<Object>());
  }
  if (name == "拉拢") ShiLiMa::LaLongPD(title_);
  if (name == "妹妹加入") ShiLiMa::MeiMeiJoin();
  if (name == "资助炼体") training->ZhiZhuLianTi(title_);
  if (name == "资助修真") training->ZhiZhuXiuZhen(title_);
  if (name == "查看详情") ShowState(true, "默认");
  if (name == "去秦家") GoToQinJia();
  if (name == "去村庄") GoToChunZhuang();
  if (name.has("自动前往_")) {
    walkWord(name, "自动前往_", 1, 1);
  } else if (name.has("前往_")) {
    root->SetNowC_Part(readMove(name, "前往_"), true);
  }
  if (name == "下回合") sleep();
  if (name == "进入城市") {
    if (Manage::isGameOver) {
      showToast("你游戏已经结束。");
      return false;
    }
    ExploreManage& map = *ExploreManage::GI();
    if (map.CheckStopAction("")) return false;
    root->SetNowC_Part(make<PlayerMoveC>(map.getCityD_ByPos(m_oCOD->m_vPos)->ToPart), true);
  }
  if (name == "加入队伍") {
    DW_Ma::GI()->JoinDW(title_, d);
    all.StartRemoveCharacterWin();
  }
  if (name == "关闭对话框" && !isRemoveWin) all.StartRemoveCharacterWin();
  if (name == "求亲") showWindow("ShowDaTiWin");
  if (name == "遣散") DW_Ma::GI()->LeftDW(title_);
  if (name == "炼体" || name == "休息" || name == "修真") {
    if (name == "炼体") training->LianTi();
    if (name == "休息") training->XiuXi();
    if (name == "修真") training->XiuZhen();
    all.StartRemoveCharacterWin();
  }
  if (name == "验证验证码") {
    ManageSave& saves = *ManageSave::GI();
    if (saves.getIsLingQuYaoQing()) {
      showToast("你已经领取过了~");
    } else if (m_sInput == getYanZhengMaS()) {
      saves.setIsLingQuYaoQing(true);
      training->LingQuYaoQingMa();
      showToast("领取成功。");
    } else {
      showToast("邀请码错误。");
    }
    all.StartRemoveCharacterWin();
  }
  if (isFightWord(name)) beginFight(idx, d, name);
  if (name == "铁匠交易") showWindow("ShowMarket", title_, Any(), Any(), Any(), 1.0);
  if (name == "赌馆老板赌") Du();
  return true;
}

// ---- fights -------------------------------------------------------------------------------------

bool CharacterWin::isFight(const MC_ActionOne_D& to) {
  for (const Text& name : to.rewardName) {
    if (isFightWord(name)) return true;
  }
  return false;
}

bool CharacterWin::isTooWeak() {
  const int hp = player().m_uPD_NowHP;
  if (hp == -1 || hp > 10 || KV::GI().isTest) return false;
  showToast("你需要休息才能继续战斗");
  return true;
}

void CharacterWin::beginFight(int idx, const Ptr<MC_ActionOne_D>& d, const Text& name) {
  if (name == "进攻据点" && m_oPCBD &&
      !ShiLiMa::GetCanAtkCity(toInt(m_oCOD->m_vPos.x), toInt(m_oCOD->m_vPos.y))) {
    showToast("该据点无法连接到你的家族据点。");
    return startRemove();
  }
  const Ptr<PostCB_Data> line =
      m_oPostData.is<Ptr<PostCB_Data>>() ? m_oPostData.get<Ptr<PostCB_Data>>() : nullptr;
  if (!Manage::isStory() && line && line->d_type && !line->listCBD.empty()) {
    UIManage::GI()->ShowConfirmWin(
        "你确定要进攻此地么？在异界中进攻将消耗5点行动力，以及无法主动操控角色行动。",
        [self = Ref(this), idx, d, name] {
          if (self) self->GetReward4Battle(idx, d, name);
        });
    return;
  }
  GetReward4Battle(idx, d, name);
}

bool CharacterWin::showLineUp(int idx, const Ptr<MC_ActionOne_D>& d) {
  if (m_oPCBD) return false;
  for (const char* word : {"进攻据点", "围攻据点"}) {
    if (!d->rewardName.has(word)) continue;
    showDefenders(idx, d, word == Text("围攻据点"));
    return true;
  }
  if (isFastBattle || !d->rewardName.has("战斗") || HuanJingMa::isInHJ()) return false;
  const List<Ptr<CharacterBattleData>> line = getBattleData(d, true);
  if (line.count() < 2) return false;
  Ptr<PostCB_Data> post = New;
  post->listCBD = line;
  post->resultTo = m_MCA_One_D->resultTo[idx];
  post->from_id = m_MCA_One_D->id;
  CharacterManage& all = *CharacterManage::GI();
  all.StartRemoveCharacterWin();
  isRemoveWin = true;
  all.ShowCharacterWin(m_oC_D, true, m_oCOD, false, CW_TypeEnum::队友, post, 0, true, false, true);
  return true;
}

void CharacterWin::GetReward4Battle(int, const Ptr<MC_ActionOne_D>& d, const Text& name) {
  if (isTooWeak()) return;
  List<Ptr<CharacterBattleData>> line =
      m_oPCBD ? m_oPCBD->listCBD
              : getBattleData(d, name == "战斗" && !HuanJingMa::isInHJ());
  if (name == "被攻击") {
    line = getBattleData(d, false);
    const auto city = ExploreManage::GI()->getCityD_ByPos(m_oCOD->m_vPos);
    for (const Text& one : city ? city->getDefend() : List<Text>()) {
      line.add(make<CharacterBattleData>(one, true));
    }
    for (const Text& one : m_MCA_One_D->roleNames) line.add(make<CharacterBattleData>(one, false));
  }
  isRemoveWin = true;
  CharacterManage::GI()->StartRemoveCharacterWin();
  Manage::GI()->ShowBattle(line, name, cellKey(), m_oPCBD ? m_oPCBD->from_id : m_MCA_One_D->id,
                           d->id, d->isFastBattle);
}

// Shows who defends a city, with a button that begins the attack.
void CharacterWin::showDefenders(int idx, const Ptr<MC_ActionOne_D>& d, bool isWeiGong) {
  if (!Manage::isStory()) return notBuiltTap("cities of the online world (WS_FreeGetB_GetDefend)");
  Ptr<PostCB_Data> post = New;
  const auto city = ExploreManage::GI()->getCityD_ByPos(m_oCOD->m_vPos);
  for (const Text& one : city ? city->getDefend() : List<Text>()) {
    Ptr<CharacterBattleData> fighter = make<CharacterBattleData>(one, false);
    fighter->m_oData = d;
    post->listCBD.add(fighter);
  }
  post->resultTo = m_MCA_One_D->resultTo[idx];
  post->d_type = isWeiGong ? "围攻" : "进攻";
  isRemoveWin = true;
  CharacterManage& all = *CharacterManage::GI();
  all.StartRemoveCharacterWin();
  all.ShowCharacterWin(m_oC_D, true, m_oCOD, false, CW_TypeEnum::驻守, post);
}

List<Ptr<CharacterBattleData>> CharacterWin::getBattleData(const Ptr<MC_ActionOne_D>& _d,
                                                           bool isAdd) const {
  List<Ptr<CharacterBattleData>> line = {make<CharacterBattleData>(title_, false)};
  line[0]->m_oData = _d;
  if (!isAdd) return line;
  for (const Text& one : m_MCA_One_D->roleNames) line.add(make<CharacterBattleData>(one, false));
  for (const Text& one : m_MCA_One_D->joinNames) line.add(make<CharacterBattleData>(one, true));
  return line;
}

void CharacterWin::FastBattle() {
  if (MS::ManageSetting::GI().GetInt("FastBattle") != 1 || !m_MCA_One_D) return;
  if (FuBenD_Ma::GI()->isPD_FB()) return;
  const List<Text> buttons = m_MCA_One_D->actionText.copy();
  for (int i = 0; i < buttons.count(); ++i) {
    if (!(buttons[i] == "快速战斗")) continue;
    isFastBattle = true;
    ClickAction(i, false);
    CharacterManage::GI()->RemoveAllCharacterWin();
  }
}

void CharacterWin::Du() {
  constexpr int kPrize = 200000;
  const bool isWon = G_Fun::getIsRandIn(30, 100);
  ChatWindow::addText(ChatWindow::getDefaltCol(),
                      Text("买定离手，经过一阵博弈，最终你") + (isWon ? "胜利了。" : "失败了。"));
  if (!isWon) return;
  player().saveTongQian(player().m_uTongQian + kPrize);
  ChatWindow::addText(ChatWindow::getYaoQingMaS(kPrize));
  const Ptr<M_PData> owner = ManagePerson::GI()->getPDByName("赌馆老板");
  if (owner) owner->saveTongQian(std::max(0.0, owner->m_uTongQian - kPrize));
}
