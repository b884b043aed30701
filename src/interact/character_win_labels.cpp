// What the small labels of the popup say: money, stance, friendship, and how many there are.
#include <ctime>

#include "battle/rules/post_cb_data.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "data/ui_fun.h"
#include "interact/character_win.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/ranking_messages.h"
#include "persons/rules/manage_person.h"
#include "ui/live_text.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

namespace {

// One of four words by how much is left; none below 0.
Text stateWord(float now, float max, const std::array<const char*, 4>& words) {
  const float ratio = max == 0 ? 1 : now / max;
  if (ratio < 0) return "";
  const int i = ratio >= 0.75f ? 0 : ratio >= 0.5f ? 1 : ratio >= 0.25f ? 2 : 3;
  const Colour colours[] = {UI_Fun::yellow, rgb(0xCDCD00), rgb(0xCD0000), UI_Fun::red};
  return UI_Fun::getUILabelString(colours[i], words[size_t(i)]);
}

}  // namespace

void CharacterWin::showCounts(const Shown& shown) {
  int others = m_MCA_One_D ? m_MCA_One_D->roleNames.count() : 0;
  if (m_oE_Type == CW_TypeEnum::队友) {
    // The first fighter is the person himself.
    for (int i = 1; i < m_oPCBD->listCBD.count(); ++i) others += !m_oPCBD->listCBD[i]->isPlayerTeam;
  }
  if (m_oC_D->isRole) {
    if (!isCounted_) setCount(Text("人数:") + (others + 1));
  } else {
    m_oMoneyL->setText("");
    m_oLiChangL->setText("");
    if (m_MCA_One_D && m_MCA_One_D->roleNames) setCount(Text("队伍：") + (others + 1));
    if (m_oE_Type == CW_TypeEnum::捐献) {
      showLive(m_oMoneyL, [] { return "灵石:" + toText(toInt64(player().getLS_Num())); });
    } else if (m_oE_Type == CW_TypeEnum::探寻灵石) {
      m_oMoneyL->setText("探寻次数:" + toText(m_oPostData.get<int>()));
    } else if (m_oE_Type == CW_TypeEnum::拿灵石) {
      const auto reply = m_oPostData.get<Ptr<WS_FreeFS_GetSonLS_RC>>();
      List<Text> all = New;
      for (const auto& [name, amount] : reply->m_oDic) {
        all.add(format("{0:F1}", amount) + "个" + name);
      }
      m_oLabel->setText(m_oLabel->text() + (all.empty()
                                                ? "\n\n异界子嗣没有可以拿取的灵石。"
                                                : "\n\n异界子嗣中拥有：" + join(all, "，") + "。"));
    }
  }
  if (!shown.city) return;
  const Ptr<ExploreOne_D> cell = ExploreManage::GI()->getPosD_ByPos(m_oCOD->m_vPos);
  if (cell && cell->m_oResOne) {
    m_oMoneyL->setText(cell->m_oResOne->AddKey + ":" + toText(toInt64(cell->m_oResOne->num)));
  }
}

void CharacterWin::showModeExtras() {
  const auto ask = [this](const char* hint, int validation) {
    m_oInput->SetDefaultS(hint);
    m_oInput->SetValidation(validation);
  };
  switch (m_oE_Type) {
    case CW_TypeEnum::改名: return ask("请输入新的名字", CharacterWinInput::FileName);
    case CW_TypeEnum::宗门创建: return ask("请输入宗门的名字。", CharacterWinInput::FileName);
    case CW_TypeEnum::宗门加入: return ask("请输入宗门ID", CharacterWinInput::Integer);
    case CW_TypeEnum::捐献: return ask("请输入灵石数量", CharacterWinInput::Integer);
    case CW_TypeEnum::宗门战力要求:
      ask("请输入成员战力要求", CharacterWinInput::Integer);
      return m_oInput->SetLen(10);
    case CW_TypeEnum::挑战: {
      const auto reply = m_oPostData.get<Ptr<WS_FreeHD_GetZDL_RankRC>>();
      m_oFriendL->setText(Text("排名:") + reply->rank_num);
      m_oRoleNumL->setText(Text("战力:") + player().getSumFT(true));
      return m_oLiChangL->setText(
          UI_Fun::getUILabelString(UI_Fun::green, Text("切磋次数:") + reply->rank_times));
    }
    case CW_TypeEnum::战斗信息:
      return m_oFriendL->setText(Text("ID:") + m_oPostData.get<Ptr<WS_FreeRK_One_PD_InfoRC>>()->id);
    case CW_TypeEnum::挂机:
    case CW_TypeEnum::挂机奖励:
    case CW_TypeEnum::人物副本: {
      const auto fb = m_oPostData.get<Ptr<FuBenOne_D>>();
      if (!fb->fb_target) return;
      m_oLiChangL->setText("设定\n" + fb->fb_target);
      return m_oMoneyL->setText(Text("行动力:") + player().getXingDongLi());
    }
    default: return;
  }
}

Text CharacterWin::getHpS(float now, float max) {
  return stateWord(now, max, {"气血充盈，", "受了点伤，", "体力不支，", "随时要倒下去，"});
}

Text CharacterWin::getMpS(float now, float max) {
  return stateWord(now, max, {"神采奕奕。", "有点疲倦了。", "无精打采。", "真气枯竭。"});
}

Text CharacterWin::getLiChangS(int num) {
  const Text s = Text("立场:") + (num >= 1 ? "正义" : num < 0 ? "邪恶" : "中立");
  return UI_Fun::getUILabelString(num >= 1  ? UI_Fun::green
                                  : num < 0 ? UI_Fun::red
                                            : UI_Fun::white,
                                  s);
}

// The same for everybody on one day, and hard to guess on the next.
Text CharacterWin::getYanZhengMaS() {
  const std::tm today = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  const int64_t day = (today.tm_year + 1900) * 372 + today.tm_mon * 31 + today.tm_mday;
  return toText(day * day * 7919 % 9973);
}

void CharacterWin::setTitle(const Text& s) {
  title_ = s;
  m_oNameLabel->setText(s);
}

void CharacterWin::setCount(const Text& s) {
  isCounted_ = true;
  m_oRoleNumL->setText(s);
}

void CharacterWin::SetFriendL(const Text& s) {
  if (!m_oFriendL) return;
  m_oFriendL->setText(s);
  layOutHead();
}
void CharacterWin::SetMoneyL(const Text& s) {
  if (!m_oMoneyL) return;
  m_oMoneyL->setText(s);
  layOutHead();
}

void CharacterWin::updataFriend() {
  if (m_oE_Type == CW_TypeEnum::战斗信息 || m_oE_Type == CW_TypeEnum::战斗信息_战斗中) return;
  if (m_oE_Type == CW_TypeEnum::子窗口) return;  // tells only what was said
  const int f = toInt(friendship());
  if (f != -1) SetFriendL(Text("好友度：") + f);
}

void CharacterWin::setD4BattleInfo() {
  if (m_oE_Type != CW_TypeEnum::战斗信息_战斗中) return;
  for (const Ref<Label>& one : {m_oLiChangL, m_oMoneyL, m_oFriendL, m_oRoleNumL}) one->setText("");
  ShowState(true, "默认");
}
