// The list of worlds in `RoomMa`: its rows and buttons, joining and leaving.
#include "activities/other_world/yi_jie_choose_ma.h"
#include "activities/room_ma.h"
#include "activities/rules/descendant_rules.h"
#include "base/type_of.h"
#include "core/kv.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_setting.h"
#include "net/login/login4_user_name.h"
#include "net/request.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/info_win_ma.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"

namespace {
constexpr const char* kHasReadRules = "LoadGuiZe";
}  // namespace

class RoomJoinOneC : public Component {
 public:
  void onClick() override { RoomMa::GI()->ClickIdx(idx); }
  // Position of the world in m_oRC->listR, set by RoomOne::setD. It holds only for the list that
  // the row was built from.
  int idx = 0;
  COMPONENT(RoomJoinOneC)
};

// Score that waits is offered first.
class RoomExitOneC : public Component {
 public:
  void onClick() override {
    // The callback takes a copy of idx and looks the window up again, so it needs neither this
    // button nor an open window when it runs.
    Login4UserName::isNeedLQ_JL("离开", [idx = idx] {
      if (Ref<RoomMa> window = RoomMa::GI()) window->ClickExitIdx(idx);
    });
  }
  int idx = 0;
  COMPONENT(RoomExitOneC)
};

// One world.
class RoomOne : public Component {
 public:
  void setD(const WS_GetRoomListRC_One& room, int now, int idx) {
    m_oNameL->setText(toText(room.id));
    // The subtraction is done in double, and only its result is narrowed to int.
    const Text age = TimeManage::getTimeS_ByIntNum(toInt(double(now) - room.startTime));
    // Keeps the text up to and including 月, so that 3年2月5日 would be shown as 3年2月.
    m_oTimeL->setText(age.sub(0, age.indexOf("月") + 1));
    const descendantRules::Camps camps = descendantRules::countCamps(room.dicZY_PD);
    m_oXE_L->setText(format("邪{0}人正{1}人", camps.evil, camps.righteous));
    const XiuLianJingJie& realms = *XiuLianJingJie::GI();
    const Text realm = realms.realmWord(room.jj_idx);
    m_oJingJie_L->setText(realms.getJJ4Idx(room.jj_idx)->getColS(realm, false));
    m_oZiYuanL->setText(join(room.wh_list, ""));

    m_oJoinC->idx = m_oExitC->idx = idx;
    m_oExitC->object()->setActive(room.p_in);
    // Without a place in this world the exit button is hidden, and the join button moves into the
    // gap.
    if (!room.p_in) m_oJoinC->object()->setPosition(m_oExitC->object()->position());
    // In automatic tests the first row presses its own join button. The delay takes the press out
    // of the loop in Init, which is still adding rows at this point.
    if (KV::GI().isAutoTest && idx == 0) delay(0.01f, [this] { m_oJoinC->onClick(); });
  }

  Ref<Label> m_oNameL, m_oTimeL, m_oXE_L, m_oJingJie_L, m_oZiYuanL;
  Ref<RoomJoinOneC> m_oJoinC;
  Ref<RoomExitOneC> m_oExitC;
  COMPONENT(RoomOne, m_oNameL, m_oTimeL, m_oXE_L, m_oJingJie_L, m_oZiYuanL, m_oJoinC, m_oExitC)
};

class RoomGuiZe : public Component {
 public:
  void onClick() override {
    // ClickIdx turns every join away while this setting is 0, so the rules button has to be
    // pressed once before any world can be entered.
    MS::ManageSetting::GI().SetInt(kHasReadRules, 1);
    showInfoWin(RoomMa::GI()->object(), {}, {});
  }
  COMPONENT(RoomGuiZe)
};

class RoomBack : public Component {
 public:
  void onClick() override { RoomMa::GI()->Remove(); }
  COMPONENT(RoomBack)
};

class Room_ChangeMode : public Component {
 public:
  void onClick() override { RoomMa::GI()->ChangeMode(); }
  COMPONENT(Room_ChangeMode)
};

// The tab of the month-card worlds.
class YueKaC : public Component {
 public:
  void onClick() override { RoomMa::GI()->ClickType(true); }
  COMPONENT(YueKaC)
};

// The answer depends on r_type as well as on the id. The tab is switched before Init builds the
// rows from the reply.
void RoomMa::fetchList(int loginId) {
  WS_GetRoomListC ask;
  ask.id = loginId;
  ask.r_type = r_type;
  const auto show = [this](const Ptr<WS_GetRoomListRC>& reply) {
    ClickType(true);
    Init(reply);
  };
  request(kGetRoomList, ask, show, {.owner = this});
}

void RoomMa::Init(const Ptr<WS_GetRoomListRC>& rc) {
  // An index remembered from the previous list means nothing in the new one. With -1, a
  // confirmation still open from before the reload does nothing in OK.
  m_uLastExitIdx = -1;
  m_oRC = rc;
  Init4Base();
  for (int i = 0; i < rc->listR.count(); ++i) {
    Object& row = G_Fun::addRow(list_go, m_oOne, m_oSV, {{0, 260}, 130});
    row.need<RoomOne>().setD(*rc->listR[i], rc->now, i);
  }
  // Writes into m_oRC, so it has to come after the assignment above.
  FlushExchangeScore(rc->yj_score);
}

void RoomMa::ClickIdx(int idx) {
  if (MS::ManageSetting::GI().GetInt(kHasReadRules) == 0) {
    return showToast("第一次进入需阅读左上角游戏规则。");
  }
  // Finds the world that the player is already in; -1 means none. If that is row 2, a press on row
  // 2 goes on with the game there, while a press on row 0 only shows the toast. With -1, any row
  // opens the preparation window.
  int own = -1;
  for (int i = 0; i < m_oRC->listR.count(); ++i) {
    if (m_oRC->listR[i]->p_in) own = i;
  }
  if (own == idx) Login4UserName::GetSD();
  else if (own == -1) ShowYiJieWin(*m_oRC->listR[idx]);
  else showToast("请退出其他修真界，在进入。");
}

void RoomMa::ClickExitIdx(int idx) {
  // Kept until the question is answered, because OK takes no argument and checks this field.
  m_uLastExitIdx = idx;
  UIManage::GI()->ShowConfirmWin(
      "你确定要退出该修真界么？这个操作一天只能退出一次且不可返回，"
      "并且你将无法再拿取该修真界的资源。\n\n"
      "还在下头的都会没了：后人，他占的地，他的行李，还有没领的积分和灵石。",
      [self = Ref(this)] {
        if (self) self->OK();
      });
}

void RoomMa::OK() {
  if (m_uLastExitIdx == -1) return;
  // The request names no world, so the index serves only as a sign that an exit was pressed on the
  // current list. The list is fetched again afterwards, which brings p_in and the buttons up to
  // date.
  request(kResetRole4Room, [this] { fetchList(KV::GI().isTest ? KV::GI().login_id : 0); },
          {.owner = this});
}
