#include "trade/bag_manage.h"

#include "core/time_manage.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "persons/rules/manage_person.h"
#include "trade/rules/item_use.h"
#include "ui/click_guide.h"
#include "ui/live_text.h"

namespace {

constexpr const char* kLastType = "BagLastType";

const bool listens = M_PData::bagChanged.add([] {
  if (Ref<BagManage> bag = BagManage::GI()) bag->Flush();
});

// The kind by which the bag's tabs ask: a drawing lies with what it makes.
Text shelfOf(const explainsData& e) {
  if (!(e.type == "图纸")) return e.type;
  const auto made = ME::ManageExplains::GI()->getExplainByName(e.name.replace("图纸", ""));
  return made ? made->type : e.type;
}

}  // namespace

void BagManage::onCreate() {
  if (const Text last = MS::ManageSetting::GI().GetString(kLastType)) m_sNowType = last;
}

void BagManage::SelClick(const Text& s) {
  MS::ManageSetting::GI().SetString(kLastType, s);
  m_sNowType = s;
  m_oP->object()->need<ScrollView>().resetPosition();
  Flush();
}

void BagManage::Flush() {
  for (const Ref<BagTypeClick>& tab : m_list_Type_Click) {
    tab->object()->need<Button>().setChosen(tab->object()->name == m_sNowType);
  }
  const Ptr<M_PData> player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return m_oP->clear();
  showLive(m_oCapacityL,
           [] { return format("容量({0}/{1})", ::player().getBagNum(), itemUse::kMostBagKinds); });
  showLive(m_oMoneyL, [] {
    const VerUI_Ma& words = VerUI_Ma::GI();
    return words.getPD_PreTongQianS() + " [D9B36A]" +
           words.getPD_TongQianS(::player().m_uTongQian) + "[-]   灵石 [6FB79B]" +
           toInt64(::player().getLS_Num()) + "[-]";
  });
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  // Goods that no table lists any more sort with the remaining kinds.
  auto liesIn = [&](const Text& type, const GoodsInfoData& one) {
    const auto e = catalogue.getExplainByName(one.GetN(one.Name));
    return catalogue.isSubType(type, e ? shelfOf(*e) : Text(""));
  };
  const List<Ptr<GoodsInfoData>> all = sorted(*player);
  for (const Ref<BagTypeClick>& tab : m_list_Type_Click) {
    const Text& type = tab->object()->name;
    int kinds = 0;
    for (const Ptr<GoodsInfoData>& one : all) kinds += liesIn(type, *one);
    tab->object()->need<Button>().setCaption(kinds ? type + " [A9A48F]" + kinds + "[-]" : type);
  }
  List<Ptr<GoodsInfoData>> shown = New;
  for (const Ptr<GoodsInfoData>& one : all) {
    if (liesIn(m_sNowType, *one)) shown.add(one);
  }
  m_oEmpty->setActive(shown.empty());
  m_oP->show<BagL_Click>(shown, [player](BagL_Click& row, const auto& one) {
    row.setEntry(one, player->getName());
    ClickGuide::offer(row.object(), XXYD_AddType::背包, one->GetN(one->Name));
  });
}

std::vector<BagL_Click*> BagManage::rows() const { return m_oP->object()->all<BagL_Click>(); }

List<Ptr<GoodsInfoData>> BagManage::sorted(const M_PData& pd) {
  List<Ptr<GoodsInfoData>> all = New;
  for (const auto& [key, one] : pd.m_dicGoodsNum) {
    one->Name = key;
    all.add(one);
  }
  SortList(all);
  return all;
}

void BagManage::SortList(List<Ptr<GoodsInfoData>> list) {
  list.sort(GoodsInfoData::GoodsInfoDataSort4Type);
  // The kinds keep this order: those of which something is worn come first.
  Dic<Text, List<Ptr<GoodsInfoData>>> kinds = New;
  for (const Ptr<GoodsInfoData>& one : list) kinds.need(one->kind()).add(one);
  list.clear();
  for (const auto& [kind, goods] : kinds) {
    for (const Ptr<GoodsInfoData>& one : goods) {
      if (one->isInBag()) list.add(one);
    }
  }
  for (auto& [kind, goods] : kinds) {
    goods.sort(GoodsInfoData::SortGID);
    for (const Ptr<GoodsInfoData>& one : goods) {
      if (!one->isInBag()) list.add(one);
    }
  }
}

void BagTypeClick::onClick() {
  ClickGuide::tapped(object());
  if (Ref<BagManage> bag = BagManage::GI()) bag->SelClick(object()->name);
}
