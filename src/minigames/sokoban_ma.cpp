#include "minigames/sokoban_ma.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/goods_info_data.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "engine/controls.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/manage_ws4_normal.h"
#include "net/request.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kRedrawRow = "重新生成";

const bool heavensWayListens = [] {
  UIManage::allRemoved.add([] {
    if (const Ref<SokobanMa> window = SokobanMa::m_sSokobanMa) window->Remove();
  });
  return true;
}();

int jadeOwned() {
  const auto& base = Manage::GI()->m_oF_BaseC;
  return base ? base->xy : 0;
}

// "木-藤杖点名"
Text artCell(const Text& name) {
  const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(name);
  return art ? format("{0}-{1}", nameOf(art->getWXType(0)), name) : name;
}

Text artOfCell(const Text& cell) {
  const std::string& text = cell.str();
  const size_t dash = text.find('-');
  return dash == std::string::npos ? cell : Text(text.substr(dash + 1));
}

void explainArtCell(const Text& cell, Label* beside) {
  const Ptr<GoodsInfoData> book = New;
  book->baseN = artOfCell(cell);
  book->lv = 1;
  if (!ManageWuGong::GI()->getBRByName(book->baseN)) return;
  GoodsInfoData::ClickShow(*beside, book);
}

void showArtChances(const WS_TD_GetListAllRC& table) {
  double sum = 0;
  for (const auto& art : table.list_d) sum += art->weight;
  const Ptr<SimpleSelWinD> list = New;
  list->title = XiuLianJingJie::GI()->realmWord(table.jj);
  list->colName = {"名称", "概率"};
  list->ClickText = "查看";
  for (const auto& art : table.list_d) {
    const double percent = sum > 0 ? art->weight / sum * 100 : 0;
    list->sel_listD.add(List<Text>{artCell(art->name), format("{0:N2}%", percent)});
  }
  list->ColCB = explainArtCell;
  list->ClickCB4_Go = [](TF_ChangeOne* row) {
    showToast("点击名称也可以查看详情");
    explainArtCell(row->getN(), row->getNameL());
  };
  UIManage::GI()->ShowSimpleWin(list);
}

}  // namespace

void ShowTianDao(const WS_TD_GetRC& rc) {
  if (!SokobanMa::m_sSokobanMa) {
    const Ref<CharacterManage> popups = CharacterManage::GI();
    if (!popups) return;
    popups->RemoveAllCharacterWin();
    SokobanMa* opened =
        openWindow<SokobanMa>({.file = "minigames/heavens_way"}, [](SokobanMa& w) { w.Init(); });
    // Other windows cover the popups; this one opens a popup, which has to lie over it.
    if (opened) opened->object()->setParent(popups->m_oCharacterWinParent.get());
  }
  if (const Ref<SokobanMa> window = SokobanMa::m_sSokobanMa) {
    window->Flush(rc);
    window->SetRound(rc.round);
  }
}

void SokobanMa::Init() {
  m_oOneKeyCanWuC->setCB([this] { OneKey(); });
  m_oChooseJJ->setCB([this] { ChooseJJ(); });
  m_oChooseGF->setCB([this] { ChooseGF(); });
  initControls();
}

void SokobanMa::Flush(const WS_TD_GetRC& rc) {
  reset();
  showChoice(rc.choose_reward);
  if (!rc.content.empty()) ShowGame({rc.content, rc.moves});
}

void SokobanMa::showChoice(const Text& art) { m_oTitle->setText(art.empty() ? Text("天道") : art); }

void SokobanMa::CW() {
  UIManage::GI()->ShowConfirmWin("你确定要参悟该天道么？", [self = Ref(this)] {
    if (self) self->comprehend(false);
  });
}

void SokobanMa::OneKey() {
  const auto confirm = [this](const WS_TD_GetOneKeyNeedXY_RC& price) {
    UIManage::GI()->ShowConfirmWin(
        format("一键参悟该功法需消耗{0}仙玉，你现拥有{1}仙玉，你确定要一键参悟吗？", price.xy,
               jadeOwned()),
        [self = Ref(this)] {
          if (self) self->comprehend(true);
        });
  };
  request(kTD_GetOneKeyNeedXY, confirm, {.owner = this});
}

void SokobanMa::comprehend(bool isOneKey) {
  WS_TD_WinC ask;
  ask.isOneKey = isOneKey;
  if (!isOneKey) ask.moves = Text(addPosS);
  const auto won = [this](const WS_TD_WinRC& reply) {
    reset();
    SetRound(reply.round);
  };
  request(kTD_Win, ask, won, {.owner = this});
}

void SokobanMa::ChooseJJ() {
  const Ptr<XiuLianJingJie>& realms = XiuLianJingJie::GI();
  const Ptr<SimpleSelWinD> list = New;
  list->title = "选择境界";
  list->ClickText = "选择";
  for (int realm = 1; realm <= realms->getMax()->JJ_Idx; ++realm) {
    list->sel_listD.add(List<Text>{realms->realmWord(realm), ""});
    list->list_go.add(realm);
  }
  const auto chosen = [self = Ref(this)] {
    showToast("选择成功，接下来可选择具体的功法了");
    SimpleSelWin::removeAll();
    // The server has dropped the art and the day's wins.
    if (self) ManageWS4Normal::WS_TD_Get(false);
  };
  list->ClickCB4_Go = [chosen](TF_ChangeOne* row) {
    WS_TD_SetJJ_C ask;
    ask.jj = row->getGo().get<int>();
    UIManage::GI()->ShowConfirmWin(
        format("你确定要选择{0}的功法吗？一天只能修改一次，并且会重置天道的次数，"
               "金丹前以修真炼体之间最大值判断境界，金丹后以渡过的雷劫境界判断境界",
               row->getN()),
        [ask, chosen] { request(kTD_SetJJ, ask, chosen); });
  };
  UIManage::GI()->ShowSimpleWin(list);
}

void SokobanMa::ChooseGF() {
  const Ptr<CharacterOne_D> question = New;
  question->name = "选择功法";
  question->explain =
      "这里可选择领悟天道后获得的功法奖励，点击查看功法可以看到所有功法的出现的概率，"
      "点击选择功法可从随机出现的3本功法中选取一本来参悟。";
  question->AddMCA({"查看所有功法", "选择功法", "返回"},
                   [self = Ref(this)](const Text& button, Ref<CharacterWin>) {
                     if (button == "查看所有功法") request(kTD_GetListAll, &showArtChances);
                     else if (button == "选择功法" && self) self->askOffer(false);
                     CharacterManage::GI()->RemoveCharacterWin();
                   });
  CharacterManage::GI()->ShowCharacterWin(question,
                                          {.isAdd = true, .c_setting = {.fixBtnW = true}});
}

void SokobanMa::askOffer(bool isFlush) {
  WS_TD_GetListRewardC ask;
  ask.isFlush = isFlush;
  const auto offered = [this, isFlush](const WS_TD_GetListRewardRC& offer) {
    if (isFlush) {
      showChoice({});
      showToast("刷新成功");
    }
    showOffer(offer);
  };
  request(kTD_GetListReward, ask, offered, {.owner = this});
}

void SokobanMa::showOffer(const WS_TD_GetListRewardRC& offer) {
  SimpleSelWin::removeAll();
  const Ptr<SimpleSelWinD> list = New;
  list->title = "选择功法";
  list->colName = {"名称", "等阶"};
  list->ClickText = "选择";
  for (const Text& name : offer.list_name) {
    if (const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(name)) {
      list->sel_listD.add(List<Text>{artCell(name), ME::ManageExplains::getDJ_S(art->br_lv)});
    }
  }
  list->sel_listD.add(List<Text>{kRedrawRow, "无"});
  list->ColCB = explainArtCell;
  list->ClickCB = [self = Ref(this), price = offer.need_flush_xy](const Text& cell) {
    const bool isRedraw = cell == kRedrawRow;
    const Text question =
        isRedraw ? format(
                       "你确定重新生成吗？这将消耗{0}仙玉并且会重置所选功法，你现拥有{1}仙玉，"
                       "仙玉可通过看广告获得（次日重置消耗仙玉个数）",
                       price, jadeOwned())
                 : format("你确定要选择{0}吗？生成一次只能选择一次。", cell);
    UIManage::GI()->ShowConfirmWin(question, [self, isRedraw, cell] {
      if (!self) return;
      if (isRedraw) self->askOffer(true);
      else self->chooseArt(artOfCell(cell));
    });
  };
  UIManage::GI()->ShowSimpleWin(list);
}

void SokobanMa::chooseArt(const Text& art) {
  WS_TD_SetRewardC ask;
  ask.name = art;
  const auto chosen = [this, art] {
    showChoice(art);
    showToast("选择功法成功，现在可以开始参悟了");
    SimpleSelWin::removeAll();
    CharacterManage::GI()->RemoveAllCharacterWin();
  };
  request(kTD_SetReward, ask, chosen, {.owner = this});
}
