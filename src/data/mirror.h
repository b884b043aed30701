#pragma once
#include "base/fields.h"
#include "base/listeners.h"

class M_PData;

// What client and server must agree on about the running game, as named values. Online scripts end
// by comparing the two sides, which finds what is booked twice or not at all.
struct Mirror : Record {
  Dic<Text, double> numbers = New;  // an absent one is 0
  Dic<Text, Text> texts = New;      // an absent one is empty
  Dic<Text, double> slack = New;    // by how much a number may differ; either side may say
  FIELDS(Mirror, numbers, texts, slack)

  // Bag, money, experience, arts, party and flags of the current save, and what features add.
  static Ptr<Mirror> ofRunningGame();
  // Features add their values here, at namespace scope. In a rules folder that serves both sides.
  // What only the client keeps is added from the client's code and by `hooks::describeMirror`.
  static inline Listeners<Mirror&> extensions;
  // One line for each value that differs.
  static List<Text> differences(const Mirror& client, const Mirror& server);

  static constexpr const char* kBodyExp = "body experience";
  static constexpr const char* kCultivationExp = "cultivation experience";
};

// Obeys "FIELD JSON", with which a script prepares the player alike on both sides.
void setPersonField(M_PData& person, const Text& assignment);
