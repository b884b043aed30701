// The words of trials and personal dungeons. They also run after a fight, without a popup.
#include "core/session.h"
#include "core/tools.h"
#include "interact/words/words.h"
#include "net/manage_ws4_normal.h"

namespace {

constexpr char kEnterDungeon[] = "副本-进入_";

void enterDungeon(Press& p) {
  ManageWS4Normal::WS_F_PDFB_Enter_Left(true, G_Fun::getBehindString(p.word, kEnterDungeon), {});
}

void enterRandomMap(Press& p) {
  ManageWS4Normal::WS_F_Rand_Enter_Left(p.node->id, toText(Session::m_uChapterPart));
}

void leaveDungeon(Press&) {
  ManageWS4Normal::WS_F_PDFB_Enter_Left(false, toText(Session::m_uChapterPart), {});
}

constexpr Word kDungeonRows[] = {
    // Idle trials and sweeping.
    {"副本-领取奖励", notBuiltWord},
    {"副本挂机", notBuiltWord},
    {"副本设定", notBuiltWord},
    {"副本-扫荡", notBuiltWord},
    // Within a personal dungeon.
    {"副本-修真", notBuiltWord},
    {"副本-炼体", notBuiltWord},
    {"副本-休息", notBuiltWord},
    // Leaving a trial.
    {"副本-退出", notBuiltWord, Word::CloseAll},
    // The ends of a personal dungeon.
    {"副本-通过", notBuiltWord},
    {"副本-领取通关奖励", notBuiltWord, Word::CloseAll},
    {"副本-重置", notBuiltWord},
    {"副本-失败", notBuiltWord},
    // Raising the person's state.
    {"副本-提升状态", notBuiltWord},
    {"副本-给予物品", notBuiltWord},
    {"副本-给予灵玉", notBuiltWord},
    // Entering and leaving.
    {containing(kEnterDungeon), enterDungeon},
    {containing("副本-进入Rand"), enterRandomMap},
    {"副本-离开", leaveDungeon},
};

}  // namespace

constinit const Words kWords4FB = kDungeonRows;
