#include "data/game_tools.h"

#include "base/platform.h"
#include "core/session.h"
#include "data/explains_data.h"
#include "data/m_pdata.h"
#include "data/pd_sd.h"
#include "data/player_action.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "world/rules/fu_ben.h"

namespace G_Fun {

int getPD_JJ_Idx(const M_PData& pd, bool isB) {
  int exp = toInt(isB ? pd.m_uBodyExp : pd.m_uXiuZhenExp);
  return XiuLianJingJie::GI()->getD(exp, JJEnum::炼体, true, true)->JJ_Idx;
}

int getPD_JJ_Idx(const M_PData& pd) { return getPD_JJ_Idx(pd, pd.m_uBodyExp > pd.m_uXiuZhenExp); }

Text getUseString(const explainsData& ed, const Ptr<M_PData>& _d, const Ptr<PD_SD>& pd_sd) {
  static const List<Text> kinds = {"武技", "法术", "心法", "内功", "碎片", "武器",
                                   "铠甲", "鞋子", "头盔", "饰品", "灵器"};
  const int idx = ed.JJ_Idx * 9 - 35;
  if (Session::isStory() || !kinds.has(ed.type) || idx < 0) return nullptr;
  const double cultivation = pd_sd ? pd_sd->m_uXiuZhen : _d->m_uXiuZhenExp;
  const double body = pd_sd ? pd_sd->m_body : _d->m_uBodyExp;
  auto bodyRow = XiuLianJingJie::GI()->getCanToJJ(idx, true, true);
  auto cultivationRow = XiuLianJingJie::GI()->getCanToJJ(idx, false, true);
  // One threshold for both tracks: either of them will do.
  if (cultivation >= bodyRow->from || body >= bodyRow->from) return nullptr;
  return format("人物修为需{0}或{1}方可使用", bodyRow->name, cultivationRow->name);
}

Ptr<ActionData> addPA_NewKeyValue(PlayerAction& _pa, goodsEnum _key, int _value, const Text& _condi,
                                  const Text& _good_id, ADFromType _fromType) {
  auto gain = make<ActionData>(_key, _value, _condi, _good_id, _pa.getName(), _pa.isSuccessType,
                               _fromType, GoodsAddValueType::默认);
  _pa.m_oAD.add(gain);
  return gain;
}

Ptr<FuBenOne_D> getNowFB() { return FuBenD_Ma::GI()->getD4ID(toText(Session::m_uChapterPart)); }

Ptr<CharacterOne_D> getOneD(const FuBenOne_D& _one) {
  Ptr<CharacterOne_D> d = New;
  d->name = _one.name;
  d->explain = _one.detail;
  return d;
}

Text getUID() { return platform::deviceId(); }

bool getIsPlayer(const M_PData& _data) {
  const Ptr<M_PData>& own = ManagePerson::GI()->m_oPlayerPD;
  return own && own->id == _data.id;
}

}  // namespace G_Fun
