#pragma once
#include <array>

#include "base/fields.h"

class M_PData;

// Transmutation (炼金): what goods are worth in the five elements.
namespace Game_LJ {

// The elements that carry essence, in the order in which they are always listed.
inline constexpr std::array<const char*, 5> kElements = {"金", "木", "水", "火", "土"};

// The essence of one item.
struct LJ_GenOneD : Record {
  // Logs what is wrong with the entry.
  void init() const;
  Ptr<LJ_GenOneD> Clone() const { return make<LJ_GenOneD>(*this); }

  // The amount of an element; 0 for one that carries no essence. Such a one is not added either.
  int get(const Text& element) const;
  void add(const Text& element, int amount);
  int getSum() const { return jin + mu + shui + huo + tu; }
  bool isHave(const Text& element) const { return get(element) > 0; }
  // Multiplies an amount and rounds it.
  void setOneRate(const Text& element, float rate);
  // The amounts that aren't 0; with `isSH`, what the loss of a fusion leaves of them.
  Dic<Text, int> getCostDicS(bool isSH) const;
  // The same in words, as a gain or as a cost.
  Text getShowCostString(bool isAdd, bool isSH) const;

  Text id, name;
  int jin = 0, mu = 0, shui = 0, huo = 0, tu = 0;
  int skill_lv = 0;
  FIELDS(LJ_GenOneD, id, name, jin, mu, shui, huo, tu, skill_lv)
};

struct LJ_GenD : Record {
  Dic<Text, Ptr<LJ_GenOneD>> data = New;
  FIELDS(LJ_GenD, data)
  Dic<Text, Ptr<LJ_GenOneD>> name_data = New;
  Dic<Text, List<Ptr<LJ_GenOneD>>> type_name_data = New;
};

// The table of essences: those of the file, and those derived for arts, equipment, plants, pills
// and ores.
class LJ_Gen {
 public:
  static LJ_Gen& GI();
  // Builds the table, once arts, catalogue and recipes are loaded.
  void init();

  // A copy of an item's entry, or none.
  Ptr<LJ_GenOneD> getD4Name(const Text& n) const;
  // The same as the person's aptitudes and his skill in 炼金 make it, for a fusion.
  Ptr<LJ_GenOneD> getD4WH(const Text& n, const M_PData& pd) const;
  // The table's own entries of a catalogue type.
  List<Ptr<LJ_GenOneD>> getListD(const Text& type) const;
  // How many pieces one fusion consumes.
  int getAddSubRate(const Text& n) const { return std::max(add_sub_rate_dic.get(n), 1); }
  // The chance, in thousandths, of making the item from the person's pool.
  int getRate(const Text& n, const M_PData& pd) const;
  // Whether the item can be made by transmutation at all.
  bool isCanGen(const Text& n) const;
  // How many books of a kind ("天书1" to "天书3") making the item takes; 0 when they are of no use.
  static int booksFor(const Text& n, const Text& book);

 private:
  void enter(const Ptr<LJ_GenOneD>& entry);
  void deriveArts();
  void deriveEquipment();
  void deriveMaterials();

  Ptr<LJ_GenD> m_oData = New;
  Dic<Text, int> add_sub_rate_dic = New;
};

}  // namespace Game_LJ
