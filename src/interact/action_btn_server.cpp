// Steps of the online world: the game server decides what they bring.
#include <algorithm>

#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/goods_info_data.h"
#include "data/manage_explains.h"
#include "interact/action_btn_click.h"
#include "interact/character_win.h"
#include "interact/move_words.h"
#include "net/protocol/node_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "world/rules/fu_ben.h"

namespace {

constexpr const char* kWalk = "自动前往_";

bool offersJade(const WS_FreeFB_RunOneRC& reply) { return reply.tb && reply.tb->tb_idx != 0; }

// How often a task can be done with what the player owns; `needs` and `has` tell of both. 1 where
// it is done one at a time.
int timesToGive(const Text& pressed, const MC_ActionOne_D& from, const MC_ActionOne_D& to,
                Text& needs, Text& has) {
  if (pressed != "给予" || from.actionText.count() != 4) return 1;
  const Ptr<FuBenOne_D> here = FuBenD_Ma::GI()->getD4ID(toText(Manage::m_uChapterPart));
  if (!here || !List<Text>{"人界", "仙界", "魔界"}.has(here->parent)) return 1;
  double times = 1000000;
  needs = has = "";
  for (int i = 0; i < to.costName.count(); ++i) {
    const Text& name = to.costName[i];
    if (!ME::ManageExplains::GI()->getExplainByName(name)) return 1;
    const int need = std::max(1, i < to.costNum.count() ? to.costNum[i] : 1);
    const double have = player().getGoodsNum(name);
    times = std::min(times, have / need);
    const char* gap = i > 0 ? " " : "";
    needs += format("{2}{0}个{1}", need, name, gap);
    has += format("{2}{0}个{1}", have, name, gap);
  }
  return times == 1000000 ? 1 : G_Fun::getRangeInt(1, 10, toInt(times));
}

}  // namespace

List<Text> ActionBtnClick::piecesNamed(const Text& name) {
  List<Text> keys = New;
  for (const auto& [key, entry] : player().m_dicGoodsNum) {
    if (!entry->gi_id) continue;
    const Ptr<LianQiOne_D> recipe = LianQi_Ma::GI()->getByGI_ID(entry->gi_id, entry->gi_type);
    if (recipe && recipe->name == name) keys.add(key);
  }
  return keys;
}

CharacterWin* ActionBtnClick::openPopup() const {
  CharacterWin* win = object()->above<CharacterWin>();
  return win && !win->isClosing() ? win : nullptr;
}

Ptr<MC_ActionOne_D> ActionBtnClick::nextStep() const {
  Ref<CharacterWin> win = object()->above<CharacterWin>();
  const Text id = win && win->getMCA_OneD() ? win->getMCA_OneD()->resultTo.get(m_uIdx) : Text();
  return id ? CharacterManage::GI()->m_oMCA->getActionByID(id, true) : nullptr;
}

void ActionBtnClick::RunOne(bool isLY) {
  Ref<CharacterWin> win = object()->above<CharacterWin>();
  const Ptr<MC_ActionOne_D> from = win->getMCA_OneD(), to = nextStep();
  if (!to) return;
  auto ask = make<WS_FreeFB_RunOneC>();
  ask->id = to->id;
  ask->f_id = from->id;
  ask->is_tb = isLY;
  if (const Ptr<ExplorePosC_One_D> place = win->getPosD()) {
    ask->x = toInt(place->m_vPos.x);
    ask->y = toInt(place->m_vPos.y);
  }
  // A step that leads away names the place where it ends.
  for (const Text& name : to->rewardName) {
    if (!name.has(kWalk)) continue;
    const List<Text> ways = split(name, "~");
    const Ptr<PlayerMoveC> last = readMove(ways[ways.count() - 1], kWalk);
    ask->x = last->x;
    ask->y = last->y;
  }
  if (isLY) return post(ask);
  Text needs, has;
  const int most = timesToGive(from->actionText.get(m_uIdx), *from, *to, needs, has);
  if (most == 1) {
    m_oPreC = ask;
    return post(ask);
  }
  UIManage::GI()->ShowConfirmWin(
      format("完成一次任务需要{0}，你拥有{1}，请选择要给予的个数。", needs, has),
      [self = Ref(this), ask] {
        for (int i = ConfirmWin::GI()->getSliderNum(); self && i > 0; --i) self->post(ask);
      },
      {.showsSlider = true, .sliderMax = most});
}

void ActionBtnClick::post(const Ptr<WS_FreeFB_RunOneC>& ask) {
  const auto done = [self = Ref(this), isChosen = bool(ask->zb_n), to = nextStep(),
                     person = object()->above<CharacterWin>()->getCharacterName()](
                        const WS_FreeFB_RunOneRC& reply) {
    Ref<SimpleSelWin> pieces = SimpleSelWin::getTop();
    if (isChosen && pieces) pieces->Remove();
    if (self && self->openPopup()) return self->succeeded(reply);
    // The server has booked it, whether the popup is still there or not.
    if (!reply.zb_n) CharacterWin::runConfirmedUnseen(to, person);
  };
  const auto refused = [self = Ref(this)](const WS_FreeFB_RunOneRC& reply) {
    CharacterWin* win = self ? self->openPopup() : nullptr;
    if (!win) return;
    if (offersJade(reply)) return self->ShowTB(*reply.tb);
    win->close();
  };
  request(kFreeFB_RunOne, *ask, done, {.refused = refused});
}

void ActionBtnClick::succeeded(const WS_FreeFB_RunOneRC& reply) {
  if (!reply.zb_n) return runHere(true);
  const List<Text> pieces = piecesNamed(reply.zb_n);
  if (!pieces.empty()) return ShowZB_N_GiveWin(pieces, reply.zb_n);
  if (offersJade(reply)) return ShowTB(*reply.tb);
  showToast("你并没有 " + reply.zb_n);
}

void ActionBtnClick::ShowTB(const WS_TB_Info& tb) {
  for (const Ptr<explainsData>& jade : ME::ManageExplains::GI()->getTypeList("灵玉")) {
    if (jade->JJ_Idx != tb.tb_idx) continue;
    UIManage::GI()->ShowConfirmWin(
        format("可以使用{0}个【{1}】代替所需物品，你确定要给予灵玉么？", tb.tb_num, jade->name),
        [self = Ref(this)] {
          if (self) self->RunOne(true);
        });
  }
}

// The player chooses which of his crafted pieces he gives away.
void ActionBtnClick::ShowZB_N_GiveWin(const List<Text>& list, const Text& s) {
  auto d = make<SimpleSelWinD>();
  d->title = s;
  d->colName = {"!名称"};
  d->ClickText = "选择";
  for (const Text& key : list) {
    d->sel_listD.add({s});
    d->list_go.add(key);
  }
  d->ColCB4_Go = [](TF_ChangeOne* one) {
    const Ptr<GoodsInfoData> piece = player().m_dicGoodsNum.get(one->getGo().get<Text>());
    if (piece) GoodsInfoData::ClickShow(*one->getNameL(), piece);
  };
  d->ClickCB4_Go = [self = Ref(this)](TF_ChangeOne* one) {
    if (self) self->ChooseZB_N_Give(one->getGo().get<Text>());
  };
  d->m_oWinRemoveCB = [] { CharacterManage::GI()->ShowAllWin(true); };
  UIManage::GI()->ShowSimpleWin(d);
  CharacterManage::GI()->ShowAllWin(false);
}

void ActionBtnClick::ChooseZB_N_Give(const Text& key) {
  UIManage::GI()->ShowConfirmWin(
      "你确定要给予该物品吗？该操作将不可返回，点击物品名称可以查看详细信息。",
      [self = Ref(this), key] {
        if (!self || !self->m_oPreC) return;
        self->m_oPreC->zb_n = key;
        self->post(self->m_oPreC);
      });
}

void ActionBtnClick::WS_FreeFB_GetCostN() {
  WS_FreeFB_GetCostN_C ask;
  ask.id = nextStep()->id;
  const auto done = [this](const WS_FreeFB_GetCostN_RC& reply) {
    if (reply.fb_n) costKnown(*reply.fb_n);
  };
  request(kFreeFB_GetCostN, ask, done, {.owner = this});
}

void ActionBtnClick::askWhatIsWanted(const Text& caption, const Ptr<MC_ActionOne_D>& to) {
  WS_FreeFB_GetCostN_C ask;
  ask.id = toText(to->DiaoLuoID);
  const auto done = [this, caption, to](const WS_FreeFB_GetCostN_RC& reply) {
    if (!openPopup() || !reply.fb_n || reply.fb_n->costName.empty()) return;
    const Ptr<MC_ActionOne_D> errand = New;
    errand->costName = reply.fb_n->costName;
    errand->costNum = reply.fb_n->costNum;
    show(caption, errand);
  };
  request(kFreeFB_GetCostN, ask, done,
          {.owner = this, .showWait = false, .tips = RefusalTips::None});
}

void ActionBtnClick::costKnown(const FB_CostN& cost) {
  const Ptr<MC_ActionOne_D> next = nextStep();
  if (!openPopup() || !next || cost.costName.empty()) return;
  next->costName = cost.costName;
  next->costNum = cost.costNum;
  const Text& type = next->special_type;
  const int num = cost.costNum.get(0);
  const Text& name = cost.costName[0];
  const bool isWeapon = type && type.has("宗门-神兵");
  if (isWeapon || type == "宗门") {
    next->speakText = {format("宗门目前需要 {0} 个 {1}，这是{2}第 {3} 次任务。", num, name,
                              isWeapon ? "" : "今天", cost.times + 1)};
  } else {
    next->speakText = {format(
        type == "宗门-普通" ? "宗门目前需要 {0} 个 {1}。" : "我在寻找 {0} 个 {1}。", num, name)};
  }
  runHere();
}

void ActionBtnClick::WS_FreeFB_FangQi() {
  const Ptr<MC_ActionOne_D> next = nextStep();
  const int most = next->fq_num != 0 ? next->fq_num : 15;
  WS_FreeFB_FangQiC ask;
  ask.id = next->id;
  const auto done = [self = Ref(this)] {
    const Text told = "该任务已经刷新";
    showToast(told);
    // In place of what he last asked for.
    if (CharacterWin* win = self ? self->openPopup() : nullptr) win->tell({told});
  };
  UIManage::GI()->ShowConfirmWin(format("你确定要放弃该任务么？一天只能放弃{0}次任务。", most),
                                 [ask, done] { request(kFreeFB_FangQi, ask, done); });
}
