/*
 * Turns one fetched record of the abode into figures with their hourly change, and explains a
 * figure when it is tapped. Init computes gains and losses once and merges them; the values on
 * screen and the popup texts are then read from those stored results, so they agree. A figure's
 * object name serves as the key for its value, its explanation and its details.
 */
#include "faction/abode/slm_df_info.h"

#include "base/number.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kIdlePeople = "空闲人口";

Text explanationOfFigure(const Text& k) {
  static const Dic<Text, Text> dic_explains = {
      {"人口",
       "这是此地人口数量，人口会消耗粮食，当粮食不够的时候，人口会减少。"
       "另需分配任务他们才会自动劳作。"},
      {"粮食", "这是粮食产量，分配人口去【农田】劳作将会产出粮食。"},
      {"木材", "这是木材产量，分配人口去【伐木场】劳作将会产出木材。"},
      {"矿物", "这是矿物产量，分配人口去【采矿场】劳作将会产出矿物。"},
      {"灵石", "这是灵石产量，分配人口去【灵石工坊】劳作将会产出灵石。"},
      {"空闲人口", "这是空闲人口的数量，人口空闲的时候也会消耗相同数量的粮食。"},
      {"人口上限", "这是人口的上限，扩建更多民居可以增加上限。"},
      {"宗门任务",
       "这是完成宗门任务的进度，进度到达1即在宗门中自动完成一个任务，"
       "另需加入玩家宗门才会自动刷新。"},
      {"天衍值", "这是已经获得的天衍值，在天衍台使用它可以提升某一方面的造诣。"}};
  // A key without an entry gives an empty explanation, so a new figure needs its text added here.
  return dic_explains.has(k) ? dic_explains[k] : Text("");
}

// Builds one line per source of the change, each starting with a line break so that it can be
// appended to the text before it. A key without sources gives an empty text.
Text getResAddListS(const SLM_CS::Changes& changes, const Text& k) {
  Text lines = "";
  for (const Ptr<MapAddRes>& one : changes.get(k)) {
    lines += format("\n{0}{2:N2} 来自（{1}）", G_Fun::getNumPreS(one->v), one->from, one->v);
  }
  return lines;
}

}  // namespace

void ShowSLM_DF_Info(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  openWindow<SLM_DF_Info>({.file = "faction/abode/figures"}, [&](SLM_DF_Info& w) { w.Init(rc); });
}

void SLM_DF_Info::WS_SLM_GetDF_Info() { requestAbode(ShowSLM_DF_Info); }

void SLM_DF_Info::Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  constexpr int kAnHour = 3600;
  m_oRC = rc;
  DB_Free4MapRes& res = *rc->m_oRes;
  SLM_CS::AddRes(dic_add, kAnHour, res, false, Manage::getKaS(), res.getAddResFix());
  SLM_CS::SubRes(dic_sub, kAnHour, res, false);
  // The merge needs both lists filled, and valueOf reads its result, so these steps must come
  // before the loop below.
  dic_hebing = SLM_CS::HeBingResDic(dic_add, dic_sub);
  for (const Ref<BtnC>& figure : {m_oRenKou, m_oLiangShi, m_oMuCai, m_oKuangWu, m_oLs, m_oKX_RenKou,
                                  m_oRenKou_Max, m_oZM, m_TY}) {
    figure->setCB4Go([this](Object* go) { CB_Go(go); });
    figure->object()->find("V")->need<Label>().setText(valueOf(figure->object()->name));
  }
}

int SLM_DF_Info::peopleCap() const {
  const DB_Free4MapRes& res = *m_oRC->m_oRes;
  return res.getMax4Buiding(SLM_CS::kPeopleCap, Manage::getKaS(), res.getAddResFix());
}

Text SLM_DF_Info::valueOf(const Text& k) const {
  // Idle people and the cap are computed from the record instead of being read from the stock, so
  // they return before the lookup.
  if (k == kIdlePeople) return toText(m_oRC->m_oRes->getKongXian());
  if (k == SLM_CS::kPeopleCap) return toText(peopleCap());
  const double stock = m_oRC->m_oRes->dic_res.get(k);
  const double change = dic_hebing.has(k) ? dic_hebing[k]->v : 0;
  // These two grow by fractions, so they keep one decimal; a stock of 0.4 would show as 0 in the
  // whole-number format used below.
  if (k == "宗门任务" || k == SLM_CS::kInsight) {
    return format("{0:N1} （+{1:N1} / 小时）", stock, change);
  }
  const Text whole = G_Fun::getNumPreS(change) + toInt(change);
  if (k == SLM_CS::kStones) return format("{0} / 小时", whole);
  return format("{0} （{1} / 小时）", toInt(stock), whole);
}

Text SLM_DF_Info::detailsOf(const Text& k) const {
  if (k == SLM_CS::kPeopleCap) return format("+{0}（来自民居）", peopleCap());
  Text text = "";
  // Idle people have no stock line, and stones show only their hourly change, as in valueOf.
  if (k != kIdlePeople && k != SLM_CS::kStones) {
    text = format("已储存：{0:N2}", m_oRC->m_oRes->dic_res.get(k));
  }
  // Without a merged entry the hourly part is left out, so a figure that doesn't change shows its
  // stock alone.
  if (const Ptr<MapAddRes> sum = dic_hebing.get(k)) {
    text += format("\n每小时：{0}{1:N2}", G_Fun::getNumPreS(sum->v), sum->v) +
            getResAddListS(dic_add, k) + getResAddListS(dic_sub, k);
  }
  return text;
}

void SLM_DF_Info::CB_Go(Object* go) const {
  UIManage::GI()->ShowExplainAt(go->find("l")->need<Label>(), go->name,
                                explanationOfFigure(go->name),
                                {.type = "说明", .effect = detailsOf(go->name)});
}
