#pragma once
#include <algorithm>

#include "base/fields.h"

struct explainsData;

// One adventure (奇遇) of the online world.
struct QiYuDataOneD : Record {
  static constexpr const char* kEquipmentMerchant = "装备商人";
  static constexpr const char* kPillMerchant = "丹药商人";
  static constexpr const char* kInsight = "领悟功法";

  // Logs when the reward lists don't pair up.
  void Init() const;
  // The merchant or the insight in which it ends; none for any other.
  Text specialKind() const;
  // Whether it raises the aptitude that its reward names (悟道).
  bool isAptitude() const { return addType == "天赋添加"; }
  // Whether it ends in a marriage (英雄救美).
  bool isRescue() const { return addType == "英雄救美"; }
  int actionPoints() const { return std::max(sub_xdl, 1); }
  // `content`, with its number filled in.
  Text story() const { return content.replace("{min_num}", toText(min_num)); }

  Text id, name, content;
  Text showAdd;  // the reward in a few words
  Text addType;
  Text a_name, a_content;  // what the popup shows when there is an `a_to_id`
  Text a_to_id;            // a node with the popup's buttons; choosing then costs `min_num` copper
  Text show_color;
  int weight = 0;
  int fb_id = 0;    // the trial to which it admits
  int sub_xdl = 0;  // action points
  int min_num = 0;
  bool can_fq = false;
  List<Text> AddKey;
  List<int> AddV;
  List<Text> type;  // "日常", or major realms
  FIELDS(QiYuDataOneD, id, name, content, showAdd, addType, a_name, a_content, a_to_id, show_color,
         weight, fb_id, sub_xdl, min_num, can_fq, AddKey, AddV, type)
};

// The table of adventures: those of the file, and one for each aptitude.
class QiYuData {
 public:
  struct QiYuDataD : Record {
    Dic<Text, Ptr<QiYuDataOneD>> data = New;
    FIELDS(QiYuDataD, data)
    Dic<Text, List<Ptr<QiYuDataOneD>>> type_data = New;
  };
  static constexpr int kSlots = 5;
  static constexpr int kPillsSold = 100;

  static QiYuData& GI();
  void Init();
  // None for an empty or unknown id.
  Ptr<QiYuDataOneD> getD(const Text& id) const;
  const Dic<Text, Ptr<QiYuDataOneD>>& getAll() const { return m_oData->data; }
  List<Ptr<QiYuDataOneD>> getList4Type(const Text& type) const {
    return m_oData->type_data.get(type);
  }

  // What a merchant asks: stones for a piece, or copper for `kPillsSold` pills. 0: not sold.
  static int priceOf(const Text& merchant, const explainsData& e);
  // What a merchant sells or an insight teaches, by the catalogue's kinds.
  static Dic<Text, List<Ptr<explainsData>>> getDicED(const Text& specialKind);

 private:
  Ptr<QiYuDataD> m_oData = New;
};
