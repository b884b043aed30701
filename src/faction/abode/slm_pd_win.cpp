/*
 * Shows the subordinates found in the local save and lets the player dismiss one or call him into
 * the faction. A tap on a row opens a popup whose buttons come back to answerAboutSubordinate; the
 * two final choices ask for confirmation before a request is sent. After a success the list is
 * read from the save again and the popups are closed.
 */
#include "faction/abode/slm_pd_win.h"

#include "core/toast.h"
#include "data/manage_save.h"
#include "data/pd_sd.h"
#include "data/tou_xiang_d.h"
#include "interact/character_win4zx.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

void showSubordinatesAnew() {
  // The window may have been closed while the request was under way; the popups are removed even
  // then.
  if (const Ref<SLM_PD_Win> window = SLM_PD_Win::GI()) window->Flush();
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
}

void dismissSubordinate(const Text& name) {
  WS_SLM_PD_LeftC ask;
  ask.n = name;
  request(kSLM_PD_Left, ask, [] {
    showToast("遣散成功");
    showSubordinatesAnew();
  });
}

void callSubordinateToFaction(const Text& name) {
  WS_SLM_PD_JoinC ask;
  ask.n = name;
  request(kSLM_PD_Join, ask, [name] {
    showToast("加入成功");
    showToast("在世界-势力界面中可查看");
    ChatWindow::addText(ChatWindow::getRoleSayS("系统", "在世界-势力界面中可查看新的人物。"));
    // Must come before the list is shown anew, since Flush reads the persons from the save.
    ManageSave::GI()->AddShiLiPD(name, player().getName());
    showSubordinatesAnew();
  });
}

void answerAboutSubordinate(const Text& button, Ref<CharacterWin> popup) {
  // Taken from the popup now and copied into the callbacks, which run only after the player has
  // confirmed.
  const Text name = popup->getCharacterName();
  if (button == "遣散") {
    UIManage::GI()->ShowConfirmWin(
        format("你确定要遣散{0}吗？遣散此人就永久离开此地，该操作不可返回。", name),
        [name] { dismissSubordinate(name); });
  } else if (button == "邀请") {
    UIManage::GI()->ShowConfirmWin(
        format("你确定要邀请{0}吗？遣散此人后将在势力界面中可以要求加入队伍，"
               "该操作不可返回（仅在异界开放）。",
               name),
        [name] { callSubordinateToFaction(name); });
  } else {
    // Buttons not handled here, such as 默认状态 and 势力相关, go to the popup's common handler.
    CharacterWin4ZX::CheckCB(button, popup);
  }
}

}  // namespace

void ShowSLM_PD_List(int now) {
  openWindow<SLM_PD_Win>({.file = "faction/abode/subordinates"},
                         [&](SLM_PD_Win& w) { w.Init(now); });
}

void SLM_PD_Win::Init(int now) {
  // Kept because Flush also runs after a dismissal or an invitation; ages are then still counted
  // to the time the window was opened with.
  nowT = now;
  Flush();
}

void SLM_PD_Win::Flush() {
  const List<Ptr<PD_SD>> persons = ManageSave::GI()->getPDByE(PD_SD_E::PD_SL, true);
  m_oList->show<SLM_PD_WinOne>(persons,
                               [this](auto& row, const auto& one) { row.setD(*one, nowT); });
  FlushTitle();
  // The note for an empty list is switched on or off at each Flush, so it appears once the last
  // person has gone.
  m_oNoBodyL->object()->setActive(persons.empty());
}

void SLM_PD_Win::FlushTitle() { m_oNoBodyL->setText("暂无" + m_oTitle->text()); }

// Needs a person whose m_o_SL_D is set, as it is read without a check. The name is kept for
// onClick, which has no access to the person.
void SLM_PD_WinOne::setD(const PD_SD& person, int nowT) {
  pd_name = person.n;
  m_oSeal->setSprite(TouXiangD::GI()->pictureOf(pd_name));
  m_oNameL->setText(pd_name);
  const PD_SL_D& d = *person.m_o_SL_D;
  m_oB_L->setText(format("杂务({0})", d.za_wu));
  m_oX_L->setText(format("灵石({0})", d.ls));
  m_oLianDanL->setText(format("宗门({0})", d.zongmen));
  m_oLianQiL->setText(format("天衍({0})", d.research));
  m_oNL->setText(format("年龄({0})", d.getAge(nowT)));
  m_SM->setText(format("寿命({0})", d.getShouMing(nowT)));
}

void SLM_PD_WinOne::onClick() {
  CharacterWin4ZX::Check4SL_D(pd_name, nullptr, {"遣散", "邀请", "默认状态", "势力相关"},
                              answerAboutSubordinate);
}
