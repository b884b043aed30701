#pragma once
#include <functional>

// What the root component starts, in the one order that the managers rely on.

// Before the tables are read: save manager, formulas, settings.
void startStores();
// After every object of the scene is created. `tablesDone` runs when the last table is in, before
// the managers finish what needs all of them. A manager that fails is logged; the others start.
void startManagers(const std::function<void()>& tablesDone);
