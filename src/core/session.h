#pragma once
#include "base/dic.h"
#include "core/lifetimes.h"

struct F_BaseC;
struct FreeSpecialRes;
struct WS_SaveFB_C;

// The running game's player, chapter and region. `Manage` derives from it; the rules, which can't
// see `Manage`, read it here.
struct Session {
  // Where the player is.
  static constexpr int kOnlineChapter = 100;  // the story's are 1 to 3
  static inline int m_uNowChapter = kOnlineChapter;
  static inline int m_uChapterPart = 1;         // the map of the chapter, or an instance's id
  static inline bool autoUpdateChapter = true;  // the chapter follows the calendar
  ENDS_WITH(Game, m_uNowChapter, m_uChapterPart, autoUpdateChapter);
  static int getNowChapter() { return m_uNowChapter; }
  static int getNowC_Part() { return m_uChapterPart; }
  static bool GetAutoUpdateChapter() { return autoUpdateChapter; }
  static bool isStory() { return m_uNowChapter != kOnlineChapter; }
  static inline Ptr<WS_SaveFB_C> m_oFB_C;  // the instance last entered
  ENDS_WITH(Trial, m_oFB_C);
  static Ptr<WS_SaveFB_C> getFB_C() { return m_oFB_C; }
  static inline Text m_sNickName, m_sID;      // who plays: the login says so, or the story
  static inline Text m_oDaQuID;               // the account's region
  static inline int m_uSeverStartT = 0;       // when its world began, in server time
  static inline Text m_sFengShui = "";        // the element that the day favours there
  static inline Dic<Text, int> dic_ZY = New;  // camp of each save, by its id
  static inline int m_uZY = 0;                // the player's camp
  static inline bool m_bIsHaveFreeSD = false, isShowBanner = false;
  static inline Ptr<F_BaseC> m_oF_BaseC;
  ENDS_WITH(Game, m_sNickName, m_sID, m_uSeverStartT, m_sFengShui, dic_ZY, m_uZY, m_bIsHaveFreeSD,
            isShowBanner, m_oF_BaseC);
  static inline Text m_sCityFreeS;                // the cities of the online world
  static inline Ptr<FreeSpecialRes> m_oFreeResD;  // what its places yield
  static inline bool isToFS_SD = false;           // the change of port leads to the ancestor
  ENDS_WITH(Save, m_sCityFreeS, m_oFreeResD, isToFS_SD);
};
