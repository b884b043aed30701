// What an item, or an art, says of itself when it is touched.
#include "core/root/manage.h"
#include "craft/rules/lj_gen.h"
#include "data/game_hooks.h"
#include "data/manage_explains.h"
#include "engine/widget.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "trade/item_text.h"
#include "ui/ui_manage.h"

namespace {

void explainGoods(const Widget& l, const Ptr<GoodsInfoData>& _gid,
                  const GoodsClickOptions& options) {
  const Ptr<M_PData>& pd = options.pd;
  Text title, content, effect, extra = "";
  Ptr<explainsData> e;
  Ptr<TaoZhuangShowD> set;
  if (const Ptr<PDWuGongData>& art = options.art) {
    e = ME::ManageExplains::GI()->getExplainByName(art->lsName);
    if (!e) return;
    const bool isBasic = e->name == "普通攻击";
    title = isBasic || art->lsLV <= 1 ? e->name : e->getNameLV(art->lsLV + 1);
    content = e->explain;
    if (!isBasic) extra = itemText::mood(e->name);
    effect = e->getAddKV(art->lsLV, pd ? pd->m_uXinJing : 0, -1, pd);
  } else {
    e = _gid->toED(_gid->Name, options.isSell);
    if (!e) return;
    title = e->name;
    content = e->getExplain(_gid->lv);
    extra = itemText::maker(*_gid, false);
    effect = _gid->getAddKeyV_S(e->name);
    if (const auto essence = options.isRH ? Game_LJ::LJ_Gen::GI().getD4WH(e->name, *pd) : nullptr) {
      effect += (effect ? "\n" : "") + essence->getShowCostString(true, true);
    }
    if (options.isSell) effect += (effect ? "\n" : "") + format("出售灵石:{0:N1}", e->Sell_BD_LS);
    set = itemText::set(_gid, *e, pd ? pd : ManagePerson::GI()->m_oPlayerPD);
  }
  if (!Manage::isStory()) extra = BagL_Click::get_GF(*e, extra);
  const Rect place = l.worldBounds();
  UIManage::GI()->ShowExplain(place.centre(), {place.width, place.height}, title, content,
                              {.kinds = options.kinds,
                               .isRefused = options.isRefused,
                               .pressed = options.pressed,
                               .type = e->type,
                               .effect = effect,
                               .extra = extra,
                               .set = set});
}

const bool explainsGoods = gameHooks::explainGoods.set(explainGoods);

}  // namespace
