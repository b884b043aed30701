#pragma once
#include <functional>

#include "base/fields.h"

class M_PData;
class Widget;
class WinClickShow;
struct LianQiOne_D;
struct PDWuGongData;
struct explainsData;
enum class SWBPOneClickType : int;

// What an explanation of `GoodsInfoData::ClickShow` can have beside the item.
struct GoodsClickOptions {
  List<SWBPOneClickType> kinds;                                  // its buttons
  bool isRefused = false;                                        // they show that they can't work
  std::function<void(SWBPOneClickType, WinClickShow*)> pressed;  // gets the pressed button
  Ptr<PDWuGongData> art;                                         // explained in place of the item
  Ptr<M_PData> pd;      // who knows the art, wears the piece, or fuses the item
  bool isRH = false;    // adds what fusing the item brings
  bool isSell = false;  // adds the pawnshop's price
};

// One entry of a bag: a stack of one catalogue item, or one crafted piece with its own values.
struct GoodsInfoData : Record {
  int lv = 0;  // 1 is the plain item
  double num = 0;
  double bd_num = 0;      // how many of them are bound
  Text baseN;             // catalogue name of a stack; empty for a crafted piece
  List<Text> addKey;      // attributes of a crafted piece …
  List<int> addValue;     // … and their values
  Text gi_type;           // kind of a crafted piece
  Text gi_id;             // its id; empty for a stack
  Text LQ_N;              // its maker
  Text TZ_N;              // the equipment set it belongs to
  double NaiJiu = 0;      // its durability
  bool isSystem = false;  // made by the game itself
  Text Name;              // the key under which the bag lists it now
  FIELDS(GoodsInfoData, lv, num, bd_num, baseN, addKey, addValue, gi_type, gi_id, LQ_N, TZ_N,
         NaiJiu, isSystem, Name)
  FIELD_NOTES(GoodsInfoData, {"Name", NotInJson})

  // A copy with lists of its own, for windows that must not change the bag.
  Ptr<GoodsInfoData> Clone() const;
  // An entry that only stands for a catalogue item, to show or price it.
  static Ptr<GoodsInfoData> sample(const Text& name);
  // The catalogue name, or `n` for an entry without one.
  Text GetN(const Text& n) const { return baseN ? baseN : n; }
  // "" for a plain item, "+1" at level 2 …
  Text getLV_S() const { return lv == 1 ? Text("") : "+" + toText(lv - 1); }
  // The key under which a bag holds it.
  Text bagKey() const { return gi_id ? gi_id : baseN + (lv > 1 ? getLV_S() : Text("")); }
  // The mark of its equipment set.
  Text getSubTZ() const { return TZ_N.sub(0, 1); }
  // The recipe of a crafted piece; none for a stack.
  Ptr<LianQiOne_D> getLQD() const;
  // Whether the player wears this very entry.
  bool isInBag() const;
  // The description used for display and prices; none when the catalogue lacks the item.
  // With `is_Add_Sell` a crafted piece takes the pawnshop's price of its kind.
  Ptr<explainsData> toED(const Text& key, bool is_Add_Sell) const;
  // What each attribute is worth at the entry's level.
  List<int> getSumAddV(const Text& key) const;
  // The same in words, a line for each attribute; `lineNum` −1 means all.
  Text getAddKeyV_S(const Text& key, int lineNum = -1, bool isAddSkip = false) const;
  // How much of its range a crafted attribute gains by a level.
  static float getN_LV_Rate(int lv);

  // Orders for lists of goods: by level, highest first; by realm; what is worn first, then by kind.
  static bool GID_Sort(const Ptr<GoodsInfoData>& a, const Ptr<GoodsInfoData>& b) {
    return a->lv > b->lv;
  }
  static bool SortGID(const Ptr<GoodsInfoData>& a, const Ptr<GoodsInfoData>& b);
  static bool GoodsInfoDataSort4Type(const Ptr<GoodsInfoData>& a, const Ptr<GoodsInfoData>& b);
  // The kind under which the catalogue lists it; empty when it doesn't.
  Text kind() const;

  // Explains an item beside a widget.
  static void ClickShow(const Widget& l, const Ptr<GoodsInfoData>& _gid,
                        const GoodsClickOptions& options = {});
};
