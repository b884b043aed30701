#pragma once
#include "base/fields.h"

// What belongs to the whole server.
namespace server {

// When the database was made. The online calendar counts from here.
int worldStart();
// A random number above 0 that tells this database from others.
int databaseNumber();
// Whether the server runs under --test.
bool isTest();

// A feature's record for the whole server; it works like `Account::accountRecord`.
Record& worldRecord(const RecordType& type);
template <class R>
R& worldRecord() {
  return static_cast<R&>(worldRecord(R::typeInfo()));
}

// A table of the server's own numbers, assets/server/NAME.json, read once.
const Record& numbers(const char* name, const RecordType& type);
template <class R>
const R& numbers(const char* name) {
  return static_cast<const R&>(numbers(name, R::typeInfo()));
}

}  // namespace server
