#include "server/frame/seat.h"

#include "base/log.h"
#include "core/cell_key.h"
#include "core/json.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "interact/rules/character_registry.h"
#include "server/frame/connection.h"
#include "server/frame/limits.h"
#include "server/frame/transaction.h"

namespace server {

Seat::Seat(Later, int account, std::optional<SaveDataE> kind)
    : Account(account), kind_(kind), before_(Transaction::current().seated()) {}

Seat::Seat(int account, SaveDataE kind) : Seat(Later{}, account, kind) { switchTo(kind); }

Seat::~Seat() {
  try {
    Transaction::current().seat(before_);
  } catch (...) {
    logCaught("leaving a seat");
  }
}

void Seat::switchTo(SaveDataE kind) {
  kind_ = kind;
  Transaction::current().seat(&loaded());
}

// A save that is loaded late becomes the current one only when no other is seated.
LoadedSave& Seat::loaded() {
  Transaction& transaction = Transaction::current();
  LoadedSave* const seated = transaction.seated();
  LoadedSave* save = transaction.findSave(id_, kind());
  if (!save) save = &transaction.loadSave(id_, kind());
  transaction.seat(seated ? seated : save);
  return *save;
}

SaveDataE Seat::kind() const {
  if (!kind_) refuse("请先进入游戏。");
  return *kind_;
}

SaveData& Seat::save() { return *loaded().data; }
M_PData& Seat::player() { return *save().m_oPlayer; }

Text Seat::saveText() {
  SaveData& data = save();
  const Seat own(id_, kind());
  data.Save(false);
  return G_Fun::getObToJosn(data);
}

const Position& Seat::position() { return loaded().position; }

void Seat::moveTo(const Position& position) {
  LoadedSave& save = loaded();
  const Position before = std::exchange(save.position, position);
  save.hasMoved |= before.part != position.part || before.x != position.x || before.y != position.y;
  if (before.part == position.part) return;
  Transaction& transaction = Transaction::current();
  LoadedSave* const seated = transaction.seated();
  transaction.seat(nullptr);
  if (save.map) save.formerMaps.push_back(std::exchange(save.map, nullptr));
  transaction.seat(seated);
}

CharacterRegistry& Seat::map() {
  LoadedSave& save = loaded();
  if (!save.map) {
    const Seat own(id_, kind());
    save.map = std::make_shared<CharacterRegistry>();
    CharacterRegistry::current = save.map.get();
    save.map->start(Session::m_uNowChapter, Session::m_uChapterPart);
    ExplorePosDataManage::m_sExplorePosDataManage = save.positions = New;
    save.positions->loadData(
        CellKey::getChapterS("config_character_pos", 100, Session::m_uChapterPart), true);
    save.map->m_oMCA->initOver();
  }
  return *save.map;
}

Record& Seat::record(const RecordType& type) {
  return Transaction::current().record({id_, kind()}, type);
}

Limit Seat::dailyOfSave(const Text& name) { return record<LimitCounts>().ofToday(name); }

void Seat::report(const Text& deed, double count, const Text& subject) {
  hooks::onDeed(*this, {deed, count, subject});
}

void Seat::push(WS_Enum id, const Record& body) {
  const Connection* session = sessionOf(id_);
  if (!session) return;
  const Connection::State& state = session->state;
  const bool isAside = state.aside == kind();
  if (isAside || (state.save == kind() && !state.isEntering)) {
    Transaction::current().push(id_, id, body, isAside);
  }
}

}  // namespace server
