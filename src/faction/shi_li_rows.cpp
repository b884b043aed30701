#include "faction/shi_li_rows.h"

#include "core/cell_key.h"
#include "core/session.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/tou_xiang_d.h"
#include "faction/shi_li_ma.h"
#include "faction/shi_li_res_ma.h"
#include "interact/rules/character_one_d.h"
#include "net/protocol/sever_info.h"
#include "world/rules/explore_city.h"

namespace {

Text memberOfRow(const Object& part) { return part.above<ShiLiPersonOneP>()->m_oNameL->text(); }

}  // namespace

void ShiLiCityOne::SetD(const Text& n, const Text& m, const Text& p, const Text& z) {
  m_oSeal->setSprite(n);
  m_oNameL->setText(n);
  m_oMoneyL->setText(m + "两");
  m_oPersonL->setText(p);
  m_oArrayL->setText(z);
}

void ShiLiPersonOneP::SetD(const Text& n, const Text& x, const Text& i) {
  constexpr int kCountryPart = 2;
  const Vec2 cell = CellKey::getVecFromS(i);
  const Ptr<ExploreCityPosD_One> city = cityAt(i, kCountryPart);
  m_oSeal->setSprite(TouXiangD::GI()->pictureOf(n));
  m_oNameL->setText(n);
  m_oRealmL->setText(x);
  m_oPlaceL->setText(city ? city->name : Text("主城"));
  m_oPosL->setText(format("({0},{1})", toInt(cell.x), toInt(cell.y)));
}

Ptr<CharacterOne_D> ShiLiOnePD_Click::getCOD4ShiJoin(const Text& name,
                                                     const Ptr<CharacterOne_D>& pre) {
  if (pre || !SeverInfo::GI().isYJ()) return pre;
  const Ptr<PD_SD> saved = ManageSave::GI()->getPD_SD(name);
  if (!saved) return nullptr;
  Ptr<CharacterOne_D> about = New;
  about->name = name;
  about->isMale = !saved->isFemale;
  about->explain = "此人是在领地中邀请加入，以前的事迹不详。";
  return about;
}

void ShiLiOnePD_Click::onClick() { object()->above<ShiLiMa>()->showMember(memberOfRow(*object())); }

void ShiLiPersonPaiQianOneP::onClick() {
  ShiLiMa& window = *object()->above<ShiLiMa>();
  const Text member = memberOfRow(*object());
  if (Session::isStory()) window.OnClickPaiQiang(member, window.getPaiQ_CityS());
  else ShiLiMa::WS_FreeB_PaiQian(member, window.getPaiQ_CityS());
}

void ShiLiChangeMode::UpdataName() {
  object()->need<Button>().setCaption(isCity ? "查看人物" : "查看地域");
}

void ShiLiChangeMode::onClick() {
  object()->above<ShiLiMa>()->ChangeToMode(isCity);
  isCity = !isCity;
  UpdataName();
}

void ShiLi_Res_C::onClick() {
  if (Session::isStory()) return showToast("该功能在多人模式中开放。");
  ShowRes_Win(object()->above<ShiLiMa>()->object());
}

void ShiLiClose::onClick() { object()->above<ShiLiMa>()->Close(); }
