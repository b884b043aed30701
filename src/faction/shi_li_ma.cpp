#include "faction/shi_li_ma.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/camps.h"
#include "data/manage_save.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

Dic<Text, List<Text>> ShiLiMa::getCityDic(const Ptr<ShiLiData>& _data) {
  return getOtherCityDic(_data, nullptr);
}

Dic<Text, List<Text>> ShiLiMa::getOtherCityDic(const Ptr<ShiLiData>& _data, const Text& s) {
  Dic<Text, List<Text>> out = New;
  if (!_data) return out;
  for (const auto& [name, place] : _data->dicPD_Name) {
    if (!(s && place == s)) out.need(place).add(name);
  }
  return out;
}

Colour ShiLiMa::getShiLiColor(int zy) {
  if (zy == camps::kIndependent) return {1, 0.5058824f, 0, 1};
  return zy == camps::kRighteous ? Colour{0, 1, 1, 1} : Colour{1, 0, 0, 1};
}

void ShiLiMa::PD_BackBaseCamp(const Text& name) {
  ManageSave& saves = *ManageSave::GI();
  const Ptr<ShiLiData> faction = saves.getSLD_ByName(saves.getPDShiLiName(name));
  if (faction) faction->dicPD_Name.set(name, faction->BaseCampPosS);
}

void ShiLiMa::LaLongPD(const Text& name) {
  if (!ManageSave::GI()->AddShiLiPD(name, Manage::m_sNickName)) {
    return showToast("该人物已经在你的势力了。");
  }
  ChatWindow::addText(ChatWindow::getDefaltCol(),
                      name + "已经加入你的势力，详情在世界菜单中势力里查看。");
}

void ShiLiMa::MeiMeiJoin() { ManageSave::GI()->AddShiLiPD("妹妹", ManageSave::kPlayerFaction); }

void ShiLiMa::AFeiZhuShou() {
  const Ptr<ShiLiData> faction = ManageSave::GI()->getSLD_ByName(ManageSave::kPlayerFaction);
  if (!faction) return;
  faction->dicPD_Name.set("阿飞", CellKey::getPosS(0, 1));
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->initPlacePersonNum();
}

void ShiLiMa::YaZhiYeZhiQiu() {
  ChatWindow::addText(ChatWindow::getDefaltCol(), "从此本地域将由你独占。势力收入将大幅度上升。");
  ManageSave::GI()->AddCityAppertain(CellKey::getPosS(0, 0), ManageSave::kPlayerFaction);
}

void ShiLiMa::postMember(ShiLiData& faction, const Text& name, const Text& to) {
  const Ptr<ExploreCityPosD_One> left = cityAt(faction.dicPD_Name.get(name));
  if (left && left->defend) left->defend.remove(name);
  if (const Ptr<ExploreCityPosD_One> reached = cityAt(to)) {
    if (reached->defend.isNone()) reached->defend = New;
    reached->defend.add(name);
  }
  faction.dicPD_Name.set(name, to);
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->initPlacePersonNum();
}
