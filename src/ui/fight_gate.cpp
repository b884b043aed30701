#include "ui/fight_gate.h"

#include "base/type_of.h"
#include "ui/ui_manage.h"

// Lies beside the window hub, and ends with it.
class FightGate : public Component {
 public:
  bool isClosed = false;
  Listeners<> waiting;
  COMPONENT(FightGate)
};

namespace fightGate {
namespace {

// What is being handled was asked for before the fight, or by nobody; the connection's.
bool isLate = false;

FightGate* gate() {
  const Ref<UIManage> ui = UIManage::GI();
  return ui ? ui->object()->getOrAdd<FightGate>() : nullptr;
}

}  // namespace

Answering::Answering(bool isAskedInFight) { isLate = !isAskedInFight; }
Answering::~Answering() { isLate = false; }

void close() {
  if (FightGate* one = gate()) one->isClosed = true;
}

void open() {
  FightGate* one = gate();
  if (!one) return;
  one->isClosed = false;
  std::exchange(one->waiting, {}).call();
}

bool isClosed() {
  const FightGate* one = gate();
  return one && one->isClosed;
}

bool holds(std::function<void()> show) {
  if (!isLate || !isClosed()) return false;
  gate()->waiting.add(std::move(show));
  return true;
}

}  // namespace fightGate
