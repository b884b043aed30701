#include "interact/words/words.h"

#include <array>

#include "base/log.h"
#include "interact/rules/node_rewards.h"
#include "ui/chat_window.h"
#include "world/rules/fu_ben.h"

std::span<const Words> allWordTables() {
  static const std::array tables{kWords4Local, kWords4ThirdPart, kWords4Free, kWords4Friend,
                                 kWords4FS,    kWords4FS_HJ,     kWords4ZM,   kWords4LD,
                                 kWords4QY,    kWords4XG,        kWords4FB};
  return tables;
}

void runWords(Words table, Press& press) {
  for (const Word& row : table) {
    if (!row.key.matches(press.word)) continue;
    row.run(press);
    if (row.after == Word::Close && press.win) press.win->close();
    if (row.after == Word::CloseAll) CharacterManage::GI()->RemoveAllCharacterWin();
  }
}

bool isKnownWord(const Text& word) {
  for (const Words table : allWordTables()) {
    if (hasRowFor(table, word)) return true;
  }
  return isSubWindowWord(word) || isOutcomeWord(word);
}

void CharacterWin::getReward(const Text& name, float num, int idx, const Ptr<MC_ActionOne_D>& d,
                             int getOneIdx) {
  Press press{.win = this, .word = name, .num = num, .idx = idx, .node = d, .about = m_oC_D};
  if (m_oPostData.is<Ptr<FuBenOne_D>>()) press.dungeon = m_oPostData.get<Ptr<FuBenOne_D>>();
  if (getOneIdx == 0) {
    const Text gained = ChatWindow::getRewardS_4Goods(d, title_, {}, true);
    if (gained) ChatWindow::addText(gained);
  }
  if (!isKnownWord(name) && d->rewardType.get(getOneIdx) == 0) {
    logWarning("node " + d->id + ": nothing knows the word " + name);
  }
  for (const Words table : allWordTables()) runWords(table, press);
}

void CharacterWin::getReward4FB(const Text& name, const Ptr<FuBenOne_D>& fb_d,
                                const Ptr<CharacterOne_D>& m_cod, const Ptr<MC_ActionOne_D>& mca) {
  Press press{.word = name, .node = mca, .about = m_cod, .dungeon = fb_d};
  runWords(kWords4FB, press);
}
