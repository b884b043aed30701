#pragma once
#include "base/text.h"

// Secrets as the database keeps them. All of these may run on any thread.
namespace server {

// A salted scrypt hash that names its own cost. It takes some 100 ms, unless `isCheap`.
Text hashPassword(const Text& password, bool isCheap);
bool matchesPassword(const Text& password, const Text& hash);

Text newTicket();
Text hashTicket(const Text& ticket);

}  // namespace server
