#pragma once
#include "base/any.h"
#include "engine/component.h"
#include "interact/character_one_d.h"
#include "interact/manage_character_action.h"

// What the popup is about; it decides with which step it begins.
ENUM(CW_TypeEnum, Default, 仅返回, 队友, 仅遣散, 驻守, 攻陷, 改名, 隐居, 副本, 拿灵石, 挑战, 战斗信息,
     探寻灵石, free_队友, free_me_队友, free_赠送物品, 种植, 宗门创建, 宗门加入, 捐献, 比武, 子窗口,
     奇遇, 举报, 宗门战力要求, 挂机, 挂机奖励, 副本失败, 副本通过, 人物副本, 人物副本_提升)

// How a caller wants the popup's buttons.
struct C_WinSetting : Record {
  Text btn_direction;  // "d2u": a column from below
  bool click_sv = false, fixBtnW = false;
  int btnL_Size = 0, btnH = 0, add_btnH = 0;
  FIELDS(C_WinSetting, btn_direction, click_sv, fixBtnW, btnL_Size, btnH, add_btnH)
};

// The persons and places of the present map, and the popups in which the player deals with them.
class CharacterManage : public Component {
 public:
  static Ref<CharacterManage> GI() { return m_oManageCharacter; }
  static inline Ref<CharacterManage> m_oManageCharacter;

  // Learns who is on a map and what can be done there.
  void start(int idx, int part);
  Ptr<CharacterOne_D> getDByName(const Text& s) const;
  // A faction's colour as hexadecimal digits; online the one of a camp.
  Text getSLColorByName(const Text& s, int _zy = -1000) const;

  // Opens a popup. None when one is open and `isAdd` doesn't allow another.
  Ref<CharacterWin> ShowCharacterWin(const Ptr<CharacterOne_D>& _d, bool isAdd,
                                     const Ptr<ExplorePosC_One_D>& COD = {},
                                     bool isBattleShow = false,
                                     CW_TypeEnum type = CW_TypeEnum::Default, const Any& _cbd = {},
                                     int fixY = 0, bool isCanClickBG = true, bool isNet = false,
                                     bool isHjCheck = false, bool isAniShow = true,
                                     const Ptr<C_WinSetting>& c_setting = {});

  void onCreate() override { m_oManageCharacter = this; }

  Ptr<ManageCharacterAction> m_oMCA = New;
  COMPONENT(CharacterManage)
};
