// The home screen's panels of the old sects: the list to join one, and the hall of the player's.
#include "community/wo_fang_sect.h"

#include "base/number.h"
#include "community/rules/zm_cs.h"
#include "community/wo_fang_win.h"
#include "core/toast.h"
#include "data/goods_info_data.h"
#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "interact/character_win.h"
#include "net/protocol/world_sect_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/zm_npc_ma.h"
#include "progression/zm_npc_learn.h"
#include "trade/trade_dialogs.h"
#include "ui/chat_window.h"
#include "ui/main_screen/top_bar.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

constexpr float kHolderPitch = 210;

Text holderOfPost(const ZM_NPC_OneD& sect, const Text& post) {
  return post == ZM_CS::kMaster ? sect.zongzu : post;
}

List<Text> actionsOfPost(const Text& post) {
  if (post == ZM_CS::kMaster) return {"请安", "赠送", "离开"};
  if (post == ZM_CS::kSteward) return {"请教", "赠送", "贡献来源", "声望来源"};
  return {"请教", "赠送"};
}

// Asks how many to give, and closes the list of antiques when they are given.
void askAntiqueCount(const Text& post, int friendship, const Text& antique,
                     const Ref<SimpleSelWin>& list) {
  const int owned = toInt(player().getGoodsNum(antique));
  const auto give = [=](int count) {
    WS_ZM_NPC_ZengSongC ask;
    ask.n = antique;
    ask.zw = post;
    ask.num = count;
    request(kZM_NPC_ZengSong, ask, [list](const WS_ZM_NPC_ZengSongRC& reply) {
      showToast("赠送成功");
      showToast(format("此人物与你好友度+{0}", reply.addF));
      if (list) list->Remove();
    });
  };
  ShowCountWin(format("你身上有{0}个{1}，请选择要给予的数量。", owned, antique),
               ZM_CS::mostPieces(ZM_CS::ZengSong4F(post, antique), friendship, owned), give);
}

}  // namespace

void WoFangZM_One::setD(const ZM_NPC_OneD& d, std::function<void(const Text&)> cb) {
  icon->setSprite(d.name);
  m_oName->setText(d.name);
  m_oJL->setText(format("五行 - {0}", d.wuhang));
  m_oCB = std::move(cb);
}

void WoFangZM_Hall::show(const ZM_NPC_OneD& sect, const std::function<void(const Text&)>& cb) {
  plaque->setText(sect.name);
  element->setText(sect.wuhang);
  m_oZM_In_L->setText(UI_Fun::getUILabelString(ChatWindow::getDefaltCol(), sect.in_exp));
  for (const Ref<Sprite>& one : tinted) one->colour = WuXingData::getWH_Color(sect.wuhang);
  G_Fun::RemoveListGo(listZM_NPC);
  for (const ZM_NPC_IdxD& post : ZM_CS::getZM_NPC_IdxList()) {
    Object& button =
        G_Fun::addRow(listZM_NPC, m_oZM_ZZ_C, holders, {{kHolderPitch, 0}, 0, 3, -kHolderPitch});
    button.find("seal")->need<Sprite>().setSprite(holderOfPost(sect, post.n));
    button.find("掌门name")->need<Label>().setText(holderOfPost(sect, post.n));
    button.need<BtnC>().setCB([cb, name = post.n] { cb(name); });
  }
}

void WoFangWin::ZM() {
  Ref<StateTopClick> bar = StateTopClick::GI();
  bar->HideRightChangeTopClick(true);
  bar->ChangeTopTextClick("返回", [self = Ref(this)] {
    if (self) self->TaskBack();
  });
  if (const Ptr<ZM_NPC_OneD> sect = ZM_NPC_Ma::GI().sectOf(player())) return go_in_zm(*sect);
  ShowP(m_oZM_P.get());
  ExploreManage::GI()->SetPlaceName("宗门");
  log("你尚未加入宗门，可以根据自身资质或修为选择一个宗门加入。");
  FlushZM();
}

void WoFangWin::FlushZM() {
  G_Fun::RemoveListGo(listZM_One);
  for (const auto& [id, sect] : ZM_NPC_Ma::GI().getD()) {
    Object& row = G_Fun::addRow(listZM_One, m_oZM_One, m_oZM_SV, {{0, 300}, 135});
    row.need<WoFangZM_One>().setD(*sect, [this](const Text& name) { JoinZM(name); });
  }
  m_oZM_SV->above<ScrollView>()->resetPosition();
}

void WoFangWin::JoinZM(const Text& zm_n) {
  const Ptr<ZM_NPC_OneD> sect = ZM_NPC_Ma::GI().getDByName(zm_n);
  const auto apply = [self = Ref(this), zm_n] {
    WS_ZM_NPC_JoinC ask;
    ask.zm_n = zm_n;
    request(kZM_NPC_Join, ask, [self, zm_n] {
      player().m_oZM_NPC_D->zm_n = zm_n;
      showToast("加入成功");
      CharacterManage::GI()->RemoveAllCharacterWin();
      if (self) self->ZM();
    });
  };
  const Ptr<CharacterOne_D> card = New;
  card->name = sect->name;
  card->explain =
      format("功法：{0}，五行为{2}\n\n{1}", sect->battle_exp, sect->explain, sect->wuhang);
  card->isUnShowXiuWei = true;
  card->AddMCA({"申请加入"}, [sect, apply](const Text&, Ref<CharacterWin>) {
    UIManage::GI()->ShowConfirmWin(
        format("你确定要申请加入【{0}】吗？该宗门要求{1}。", sect->name, sect->conditionsText()),
        apply);
  });
  CharacterManage::GI()->ShowCharacterWin(
      card, {.c_setting = {.btn_direction = "d2u", .click_sv = true, .add_btnH = 50}});
}

void WoFangWin::go_in_zm(const ZM_NPC_OneD& sect) {
  ExploreManage::GI()->SetPlaceName(sect.name);
  ShowP(m_oZM_In_P->object());
  m_oZM_In_P->show(sect, [this](const Text& post) { ZM_ZZ_C(post); });
  flushZM_Info();
}

void WoFangWin::flushZM_Info() {
  if (!m_oZM_In_P->object()->active()) return;
  const PD_ZM_NPC_D& standing = *player().m_oZM_NPC_D;
  StateTopClick::GI()->ChangeRightTopTextClick(
      format("声望:{1}\n贡献:{0}", standing.zm_gx, standing.zm_sw), {}, 28, 3);
}

void WoFangWin::ZM_ZZ_C(const Text& post) {
  const auto showCard = [this, post](const WS_ZM_NPC_FriendRC& reply) {
    const Ptr<ZM_NPC_OneD> sect = ZM_NPC_Ma::GI().sectOf(player());
    if (!sect) return;
    const Text liking = "平日喜欢收藏古董玩物。";
    const Ptr<CharacterOne_D> card = New;
    card->name = holderOfPost(*sect, post);
    card->explain = post == ZM_CS::kMaster
                        ? format("此人为【{0}】的掌门，实力深不可测。\n\n{1}", sect->name, liking)
                        : format("此人为【{0}】的{1}。\n\n{2}", sect->name, post, liking);
    card->m_sFriend = format("好友度：{0}", reply.f);
    card->isUnShowXiuWei = true;
    card->AddMCA(actionsOfPost(post), [self = Ref(this), post, friendship = reply.f](
                                          const Text& action, Ref<CharacterWin> popup) {
      if (self) self->ZM_ZZ_C_WinCB(action, post, friendship);
      if (popup) popup->startRemove();
    });
    CharacterManage::GI()->ShowCharacterWin(card);
  };
  WS_ZM_NPC_FriendC ask;
  ask.n = post;
  request(kZM_NPC_Friend, ask, showCard, {.owner = this});
}

void WoFangWin::ZM_ZZ_C_WinCB(const Text& action, const Text& post, int friendship) {
  if (action == "请安") bowToMaster();
  else if (action == "离开") leaveSect();
  else if (action == "请教") askForLessons(post);
  else if (action == "赠送") ZM_ZS(post, friendship);
  else ZM_SW_Or_GX(post, action == "声望来源");
}

void WoFangWin::bowToMaster() {
  const auto done = [this] {
    log("“砰砰砰”，你恭恭敬敬的给师傅磕了几个响头，师傅给予了你一些物品。");
  };
  request(kZM_NPC_KeTou, done, {.owner = this});
}

void WoFangWin::leaveSect() {
  const auto done = [self = Ref(this)] {
    player().m_oZM_NPC_D->zm_n = {};
    showToast("离开成功");
    if (!self) return;
    self->log("你离开了以前的宗门，并且在寻找有哪些宗门更适合你。");
    self->ZM();
  };
  UIManage::GI()->ShowConfirmWin(
      "你确定要离开此宗门吗？一天只可离开一次宗门，并且宗门声望会减半以及贡献将会清零。",
      [done] { request(kZM_NPC_Leave, done); });
}

void WoFangWin::askForLessons(const Text& post) {
  const auto open = [this, post](const WS_ZM_NPC_GetD_RC& reply) {
    ZM_NPC_Learn* lessons = ShowZM_NPC_LearnWin(object(), reply, post);
    if (!lessons) return;
    lessons->m_oRemoveCB = [self = Ref(this)] {
      if (!self) return;
      self->flushZM_Info();
      self->FlushPlayer();
    };
  };
  request(kZM_NPC_GetD, open, {.owner = this});
}

void WoFangWin::ZM_SW_Or_GX(const Text& post, bool isSw) {
  const auto tell = [this, post, isSw](const WS_ZM_NPC_DayGetInfoRC& reply) {
    const Text source =
        isSw
            ? "NPC宗门声望来源于【入世行走】副本中完成任务和玩家宗门做任务，今日可获得的声望上限为 "
            : "NPC宗门贡献来源于【入世行走】副本中完成任务和宗主处请安，今日可获得的贡献上限为 ";
    AddText(UI_Fun::getUILabelString(UI_Fun::yellow, post + "：") +
            UI_Fun::getUILabelString(ChatWindow::getDefaltCol(), source + toText(reply.can_get_v)));
  };
  WS_ZM_NPC_DayGetInfoC ask;
  ask.is_sw = isSw;
  request(kZM_NPC_DayGetInfo, ask, tell, {.owner = this});
}

void WoFangWin::ZM_ZS(const Text& post, int friendship) {
  const Ptr<explainsData> liked =
      ME::ManageExplains::GI()->getExplainByName(ZM_CS::getZM_NPC_D4Name(post)->add_f_ed);
  const List<Ptr<GoodsInfoData>> antiques = player().getGoodsList4ED_Type(liked->type);
  if (antiques.empty()) {
    showToast("你身上并没有古玩");
    return showToast("古玩可在【入世行走】副本中获得");
  }
  const Ptr<SimpleSelWinD> list = newGoodsList("赠送" + post, "好友度");
  list->m_oLeftL = format("好友度:{0}", friendship);
  for (const Ptr<GoodsInfoData>& one : antiques) {
    list->sel_listD.add({one->Name, format("+{0}", ZM_CS::ZengSong4F(post, one->Name))});
  }
  list->ClickCB = [post, friendship](const Text& name) {
    askAntiqueCount(post, friendship, name, SimpleSelWin::getTop());
  };
  UIManage::GI()->ShowSimpleWin(list, object());
}
