#pragma once
#include "base/fields.h"

struct NameData : Record {
  Text SurName, Name;  // family name, given name
  bool isFeMale = false;
  Text fullName;
  FIELDS(NameData, SurName, Name, isFeMale, fullName)
};

// Makes up names of persons.
namespace RandName {

// So many new names, none of which was handed out before.
List<Ptr<NameData>> Name(int num);

}  // namespace RandName
