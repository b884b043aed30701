#pragma once
#include "interact/rules/mc_action.h"

class CharacterWin;

// What the interaction popup shows: a person, a place, or a question that a feature asks. The
// tables of characters hold these records, too.
struct CharacterOne_D : Record {
  // Lists, step and callback stay shared.
  Ptr<CharacterOne_D> Clone() const { return make<CharacterOne_D>(*this); }
  // Makes it a question with these answers.
  void AddMCA(const List<Text>& list_text,
              std::function<void(const Text& button, Ref<CharacterWin> window)> cb);

  Text name, id, explain;
  Text age;         // a Chinese numeral
  Text zhangxiang;  // looks
  Text HJ_Name;     // chooses the step in place of `name`
  Text place;
  bool isMale = false, isRole = false, isAnimal = false;
  bool isShowInput = false, isUnShowXiuWei = false, isZX_A = false, isUnShowXG = false;
  int startMoney = 0, LiChang = 0;
  Text ShiLiColor;
  Text input_default;
  Text m_sLC, m_sMoney, m_sFriend;  // replace what the labels would show
  int m_Validata = 0;               // 1: whole numbers, 6: file names
  Ptr<MC_ActionOne_D> m_oMCA;
  std::function<void(const Text& button, Ref<CharacterWin> window)> m_oCB;
  FIELDS(CharacterOne_D, name, id, explain, age, zhangxiang, HJ_Name, place, isMale, isRole,
         isAnimal, isShowInput, isUnShowXiuWei, isZX_A, isUnShowXG, startMoney, LiChang, ShiLiColor,
         input_default, m_sLC, m_sMoney, m_sFriend, m_Validata, m_oMCA, m_oCB)
};

// A set of them, by the table's key and by name.
struct Character_D : Record {
  Dic<Text, Ptr<CharacterOne_D>> data = New, name_data = New;
  FIELDS(Character_D, data, name_data)
};
