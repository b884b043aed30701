#include "data/dormant/manage_text.h"

#include "battle/rules/battle_result.h"
#include "battle/rules/mb_rec_data.h"
#include "core/dormant/day_clock.h"
#include "core/time_manage.h"
#include "data/manage_goods.h"
#include "data/manage_wu_gong.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"

namespace {

Text col(const Text& word) { return UI_Fun::getColorStringByTag(word); }

}  // namespace

Ptr<ManageText> ManageText::GI() {
  static Ptr<ManageText> one = New;
  return one;
}

void ManageText::onStart() {
  m_dicChangeText = {{nameOf(goodsEnum::探索_毅力), nameOf(goodsEnum::毅力)},
                     {nameOf(goodsEnum::探索_资质), nameOf(goodsEnum::资质)}};
}

Text ManageText::getURLLabelS(const Text& s, const Text& tag) const {
  return "[url=" + tag + "][u]" + s + "[/u][/url]";
}

Text ManageText::getBattleText(const Text& s, const Ptr<BattleResultData>& brd) const {
  return s.replace("#otherLeaderPD",
                   UI_Fun::getUILabelString({0, 0.8352941f, 1, 1}, brd->_otherLeaderPD));
}

Text ManageText::getRealizationNewWG_Msg(const Text& _name) const {
  return "你获得了" + col(_name) + "!";
}

Text ManageText::getLearnNewWG_Msg(const Ptr<BR_BaseAction>& _br) const {
  return "你学会了" + col(_br->getName()) + "!";
}

Text ManageText::getGoodsBuyUnitPriceS(goodsEnum, int _unitPrice) const {
  return col("单价") + ":" + _unitPrice + col("晶石");
}

Text ManageText::getGoodsSellUnitPriceS(goodsEnum, int _unitPrice) const {
  return col("出售单价") + ":" + _unitPrice + col("晶石");
}

Text ManageText::getWG_RealizationS(const Ptr<M_PData>& _data, goodsEnum _ge) const {
  float rate = ManageWuGong::GI()->getWG_Realization(_data, int(_ge));
  return col("领悟几率") + ":" + format("{0:N2}", rate) + "%";
}

Text ManageText::getHaveNoSparToBuy() const { return "你没有足够的" + col("晶石") + "购买~"; }

Text ManageText::getSellSparS(int _num) const {
  return Text("你获得了") + _num + col("晶石") + "~";
}

Text ManageText::getBuygoodsS(const Ptr<goodsData>& _gd, int _num) const {
  return "你获得了" + col(_gd->name) + "x" + _num;
}

Text ManageText::getPlotInitEventS() const {
  // Without the day plan's clock it is the morning of the story's date.
  const DayClock* clock = DayClock::running();
  const Text date = clock ? clock->getNowTimeString() : TimeManage::GI().getTimeD()->toTimeS();
  const Text part = DayClock::getPartTimeSByNum(clock ? clock->getNowPartTime() : 0);
  return ManagePerson::GI()->m_oPlayerPD->getName() + "在" + date + part + col("探索") + "中...";
}

Text ManageText::getPlotBattleEndS(const Ptr<MB_RecData>& _d) const {
  return "战斗" + col(_d->isLeftWin ? "胜利" : "失败") + " " +
         getURLLabelS(col("点击详情"), "战斗地点_" + _d->sRecBattleName);
}

Text ManageText::getPlotContentS(const Text& s) const {
  return s.replace("#PlayerName", ManagePerson::GI()->m_oPlayerPD->getName());
}

Text ManageText::getChangeS(const Text& _s) const {
  Text changed = m_dicChangeText.get(_s);
  return changed ? changed : _s;
}

Text ManageText::getNumString(float f, bool isZeorEmpty, const Text& addS) const {
  if (f == 0 && isZeorEmpty) return "";
  return (f > 0 ? addS : Text("")) + f;
}
