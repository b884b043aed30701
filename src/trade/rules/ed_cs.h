#pragma once
#include "data/explains_data.h"

// A band of art levels that takes a book to pass.
struct TD_WG_Learn {
  Text n;  // the books' name, without their realm
  int min_lv = 0, max_lv = 0;
  int xy = 0;  // jade, in the pavilion
};

// One line of the challenge shop.
struct TZ_ScoreD : Record {
  Text name, type;
  int score = 0;
  int br_lv = 0;
  FIELDS(TZ_ScoreD, name, type, score, br_lv)
};

// Prices, scores and further entries that are derived from the loaded catalogue.
class ED_CS {
 public:
  using Entries = List<Ptr<explainsData>>;

  // Runs every pass, in order. The last step of the catalogue's start-up.
  static void initAll();

  // What the pawnshop pays for a thing of that type, realm and grade; 0 when no rule prices it.
  static double getSellOneLs(const Text& name, const Text& type, int jj_idx, int br_lv);
  // The lines of the challenge shop by catalogue type, dearest first.
  static const Dic<Text, List<Ptr<TZ_ScoreD>>>& getTZ_ScoreList();
  // The line of that list for an item; none when it isn't sold.
  static Ptr<TZ_ScoreD> getTZ_Score(const Text& name);
  // The book that lets an art pass the level it has; none when it needs none.
  static Text getTD_FromWG_N(const Text& wg_n, int now_lv);
  // The arts of an element that sect officers teach; none when there are none.
  static Entries getNPC_ZM_ED(const Text& d);
  // What the contest shop of a division sells.
  static Entries getList4XK_Idx(const Text& idx);

 private:
  static void init4SellLS();        // pawn prices; shop prices are raised above them
  static void init4SellXK_Score();  // contest shop
  static void init4NPC_ZM();        // lessons of sect officers
  static void init4NPC_ZB();        // antiques
  static void init4GF_TY();         // books that raise an art's cap
  static void init4Equip4XY();      // equipment vouchers
  static void init4YJ_ED();         // other world, merchants of adventures
  static void init4Ext();           // chances of learning in an adventure
};
