#include "interact/move_words.h"

#include "base/number.h"
#include "core/cell_key.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "world/player_move_ma.h"

Ptr<PlayerMoveC> readMove(const Text& word, const Text& prefix) {
  const Text rest = word.sub(word.indexOf(prefix) + prefix.length());
  const int cell = rest.indexOf("_x");
  const Vec2 to = CellKey::getVecFromS(rest.sub(cell + 1));
  return make<PlayerMoveC>(G_Fun::String2Int(rest.sub(0, cell)), toInt(to.x), toInt(to.y));
}

void walkWord(const Text& word, const Text& prefix, float moveTime, float delayTime) {
  List<Ptr<PlayerMoveC>> moves = New;
  for (const Text& piece : split(word, "~")) {
    const Ptr<PlayerMoveC> move = readMove(piece, prefix);
    move->m_fMoveTime = moveTime;
    move->m_fDelayTime = delayTime;
    moves.add(move);
  }
  ShowPlayerMove(moves, Manage::isStory());
}
