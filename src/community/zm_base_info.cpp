#include "community/zm_base_info.h"

#include "base/number.h"
#include "community/rank_windows.h"
#include "community/sect_requests.h"
#include "core/toast.h"
#include "core/tools.h"
#include "net/protocol/sect_messages.h"
#include "net/request.h"
#include "ui/scene_tools.h"
#include "ui/windows.h"

namespace {

constexpr const char *kPostsTab = "宗门核心成员", *kFiguresTab = "宗门基础信息";
constexpr const char* kMembersTab = "宗门所有成员";

bool addSectInfoAction(const char* tag, void (*run)(ZM_BaseInfo&, BtnC&)) {
  return BtnC::addAction(tag, [run](BtnC& button) {
    if (const Ref<ZM_BaseInfo> open = ZM_BaseInfo::GI()) run(*open, button);
  });
}

void selectSectTab(ZM_BaseInfo& window, BtnC& button) { window.Sel(button.tag); }

const bool sectInfoKnown =
    addSectInfoAction(kPostsTab, selectSectTab) && addSectInfoAction(kFiguresTab, selectSectTab) &&
    addSectInfoAction(kMembersTab, selectSectTab) &&
    addSectInfoAction("宗门上一页", [](ZM_BaseInfo& w, BtnC&) { w.NextPage(false); }) &&
    addSectInfoAction("宗门下一页", [](ZM_BaseInfo& w, BtnC&) { w.NextPage(true); }) &&
    addSectInfoAction("宗门所有成员返回", [](ZM_BaseInfo& w, BtnC&) { w.PD_Back(); }) &&
    BtnC::addAction("宗门逐出", [](BtnC& button) {
      sectRequests::WS_ZM_Leave(true, G_Fun::String2Int(button.getD()));
    });

void showSectFigure(Label& label, const Text& value) {
  label.setText(label.object()->name + "：[D9B36A]" + value + "[-]");
}

}  // namespace

void ZM_BaseInfo::init(const ZM_BaseInfoRC& rc, int min_ft) {
  m_oTitleL->setText(rc.zm_name);
  m_oMin_FT_L->setText(format("战力要求：{0}", min_ft));
  m_oRightDownL->setText(format("灵石:{0}", toInt(rc.ls)));
  showSectFigure(*m_oID, toText(rc.zm_id));
  showSectFigure(*m_oLS, toText(toInt(rc.ls)));
  showSectFigure(*m_oLQ, toText(rc.lq));
  showSectFigure(*m_oLV, toText(rc.lv));
  showSectFigure(*m_oWuDao, rc.yx_name.empty() ? Text("无") : rc.yx_name);
  showSectFigure(*m_oFaZhanDuL, toText(rc.fzd));
  sect_ = make<ZM_BaseInfoRC>(rc);
  showPeople();
  Sel(kPostsTab);
}

void ZM_BaseInfo::showPeople() {
  m_oPosts->destroyChildren();
  const std::vector<ZM_PD_BaseC> slots = ZM_PD_BaseC::getList(sect_->dicHX_PD);
  int number = 0;
  for (const ZM_PD_BaseC& slot : slots) {
    Object& row = G_Fun::addRow(number++, m_oPostOne, m_oPosts, {firstRow, pitch});
    row.need<ZM_BI_One>().setD(slot);
  }
  showSectFigure(*m_oZZ_NameL, slots.front().one ? slots.front().one->name : Text("无"));
  m_oRightTopL->setText(format("总人数:{0}", sect_->numPD));
  showSectFigure(*m_oSumPD,
                 format("{0} / {1}", sect_->numPD, toInt(1.0 * sect_->lv * kSectMembersPerLevel)));
}

void ZM_BaseInfo::Sel(const Text& tag) {
  m_oHX_Go->setActive(tag == kPostsTab);
  m_oBaseGo->setActive(tag == kFiguresTab);
  m_oAllPD_Go->setActive(tag == kMembersTab);
  m_oDownGo->setActive(tag != kMembersTab);
  for (const Ref<BtnC>& tab : m_oTabs) {
    tab->object()->need<Button>().setChosen(tab->tag == tag);
  }
  if (tag != kMembersTab) return;
  m_uPageNow = 1;
  askForPage(1);
}

void ZM_BaseInfo::PD_Back() { Sel(kPostsTab); }

void ZM_BaseInfo::NextPage(bool isNext) {
  const int page = toInt(m_uPageNow + (isNext ? 1.0 : -1.0));
  if (page < 1) return showToast("已经是第一页");
  askForPage(page);
}

void ZM_BaseInfo::askForPage(int page) {
  WS_ZM_AllPD_C ask;
  ask.zm_id = sect_->zm_id;
  ask.page = page;
  const auto done = [this](Ptr<WS_ZM_AllPD_RC> reply) {
    m_oAllRC = reply;
    FlushAllPD();
  };
  request(kZM_AllPD, ask, done, {.owner = this});
}

void ZM_BaseInfo::FlushAllPD() {
  const bool isLeader = m_oAllRC->isZongZhu;
  showPage<ZM_PD_One>(m_oAllRC->page, m_oAllRC->list,
                      [&](ZM_PD_One& row, const auto& member) { row.setD(*member, isLeader); });
  m_oPageL->setText(format("第{0}页", m_oAllRC->page));
  m_oFT_L->setText(isLeader ? "战力/登录" : "战力");
}

void ZM_BaseInfo::SubOneID(int id) {
  if (!m_oAllRC) return;
  m_oAllRC->list.remove(m_oAllRC->list.find([id](const auto& member) { return member->id == id; }));
  FlushAllPD();
  --sect_->numPD;
  for (auto& [post, holders] : sect_->dicHX_PD) {
    holders.removeIf([id](const auto& holder) { return holder->id == id; });
  }
  showPeople();
}

void ZM_BI_One::setD(const ZM_PD_BaseC& slot) {
  m_oDW->setText(slot.dw);
  m_oName->setText(slot.one ? slot.one->name : Text("空缺中"));
  m_oName->setColour(slot.one ? palette::text : palette::quiet);
  m_oFT->setText(toText(slot.one ? slot.one->ft : 0));
  oneC->id = slot.one ? slot.one->id : 0;
  oneC->object()->setActive(oneC->id != 0);
}

void ZM_PD_One::setD(const WS_ZM_AllPD_One& member, bool isZongZhu) {
  m_oName->setText(member.nick);
  const bool showsDays = isZongZhu && member.loginDay != 0;
  m_oFT->setText(toText(member.ft) + (showsDays ? format("\n{0}天内", member.loginDay) : Text("")));
  m_oGX->setText(format("{0}/{1}", member.gx, member.max_gx));
  oneC->id = member.id;
  m_oZhuChu->setD(toText(member.id));
  m_oZhuChu->object()->setActive(isZongZhu);
  if (!isZongZhu) oneC->object()->setPosition(m_oZhuChu->object()->position());
}

ZM_BaseInfo* ShowZongMen(const ZM_BaseInfoRC& rc, int min_ft) {
  const Ref<LS_Rank_UI_Ma> ranking = LS_Rank_UI_Ma::GI();
  return openWindow<ZM_BaseInfo>(
      {.file = "community/sect", .from = ranking ? ranking->object() : nullptr},
      [&](ZM_BaseInfo& w) { w.init(rc, min_ft); });
}
