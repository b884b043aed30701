#pragma once
#include "trade/item_row.h"

// An item of a bag; every window that lists a bag uses it.
class BagL_Click : public ItemRow {
 public:
  // Fills the row for an entry of the bag, which knows its key, and the person for whom it acts.
  // With `_isRH` a press offers to fuse the item.
  void setEntry(const Ptr<GoodsInfoData>& one, const Text& person, bool _isRH = false);
  // The same with texts supplied by another window. `s` is the name with its level and, on a second
  // line, the number; `name2` the catalogue name or the key of a crafted piece. With `_isRH` a
  // press offers to fuse the item.
  void setText(const Text& s, const Text& name, const Text& name2, const Ptr<GoodsInfoData>& gi,
               const Text& _name, bool _isRH = false);
  Label* getL() const { return m_oL.get(); }
  const Ptr<GoodsInfoData>& getGID() const { return m_oGID; }
  // Sets a callback that a press runs in place of opening the explanation.
  void SetCB(std::function<void(const Text&, BagL_Click*)> cb) { m_oCB = std::move(cb); }
  // While its explanation is open, the row tells how many pieces are bound.
  void CheckBD() { isExplained_ = true; }
  void ExplainStartEnd() { isExplained_ = false; }
  List<SWBPOneClickType> getKinds() const override;
  void onClick() override;
  void ClickType(SWBPOneClickType _type, WinClickShow* _s) override;

  // Runs an item action (use, learn, equip …): `n` is the item's key in the bag, `tagN` the person
  // for whom it is done.
  static void Click(SWBPOneClickType _type, const Text& n, const Text& tagN, int use_num,
                    const Text& c_tag);
  // Takes a pill that raises an aptitude, up to the pill's own limit. Beyond it the pill stays.
  static void UseDaoYao(const Ptr<GoodsInfoData>& gid, const Text& n);
  // Shows the bag, the panel and the player's values as they are now.
  static void refreshAll();

  // The realm that an item needs. `get_GF` puts it behind `xinJing`; for an art its grade follows.
  static Text getJJ_S(int JJ_Idx);
  static Text get_GF(const explainsData& e_data, const Text& xinJing);

  Ref<Label> m_oL, m_oTZ;
  Text m_sName, m_sName2;
  int m_uLV = 1;
  bool isRH = false;
  Text TagName;
  std::function<void(const Text&, BagL_Click*)> m_oCB;
  COMPONENT_OF(BagL_Click, ItemRow, m_oL, m_oTZ)

 private:
  // How many pieces there are, and how many of them are bound.
  Text count() const;
  bool isExplained_ = false;
  Text key() const override { return m_oGID && m_oGID->Name ? m_oGID->Name : m_sName2; }
  bool isPlayersOwn() const;
  // Sends an action to the server, after the question that it needs.
  void askServer(SWBPOneClickType kind) const;
  // Lets the player exchange the item.
  void DuiHuanCheck() const;
  // The item's description; for one that no table knows any more, only its name.
  Ptr<explainsData> describe() const;
};
