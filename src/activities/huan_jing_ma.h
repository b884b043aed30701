#pragma once
#include "activities/rules/huan_jing_data.h"
#include "activities/rules/illusion.h"

struct CharacterOne_D;

// The story's illusion realm (HuanJing): parts 41 to 47 of chapter 2, each a trial of character.
// A visit collects the player's choices, and a phantom judges them. The save keeps the names of the
// passed trials, and "结束" once the inheritance behind the last one is taken.
class HuanJingMa : public IllusionParts {
 public:
  static HuanJingMa& GI();
  // Reads the table, for a game that is being loaded.
  static void Init();

  // Takes the player into a trial that he hasn't passed, unless he has the inheritance.
  void ReadyEnter();
  // The map of a trial was built: a visit begins, and the top bar offers the way out.
  void Enter();
  // Takes the player back to the entrance.
  void Leave();

  // Carries out a word "幻境_…": most are choices, which the visit remembers.
  void Select(const Text& s);
  // Moves the player's state of mind by 10, towards kindness or towards killing.
  void ChooseXJ(bool isGood);
  void OpenBox();
  // Says where the player is, and how he gets out.
  void TiShi() const;
  // The pillar says which trials are passed.
  void CheckState() const;
  // Runs a map entry, which takes one with `isRemove` away for this visit.
  void RemovePD(const Text& id);

  // The monster "幻境怪物" looks like a person of the town: the same one until the next fight. Its
  // record has that person's looks and the monster's nodes; none when nobody can lend his looks.
  Ptr<CharacterOne_D> getGuaiWu();
  Text genGuaiWuName();
  void ResetGuaiWuName() { m_sGuaiWuName = ""; }

 private:
  const HuanJingOneData& presentTrial() const;
  void judge();
  void gamble();
  // The fruit, and the inheritance.
  void eat();
  void end();

  HuanJingData m_oData;
  List<Text> addResult = New;  // the choices of this visit
  List<int> addRand = New;     // their chance factors, in percent
  Text m_sGuaiWuName = "";
};
