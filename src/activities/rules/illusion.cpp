#include "activities/rules/illusion.h"

#include "base/log.h"
#include "core/lifetimes.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "net/protocol/instance_records.h"
#include "world/rules/manage_explore_data.h"

namespace {

constexpr int kWidestRealmColumn = 5, kFirstRealmNode = 200;
constexpr float kRealmGrowthPerFight = 0.075f;

constexpr Text F_HJ_PosOne::*kRealmColumns[] = {
    &F_HJ_PosOne::X_5, &F_HJ_PosOne::X_4, &F_HJ_PosOne::X_3, &F_HJ_PosOne::X_2,
    &F_HJ_PosOne::X_1, &F_HJ_PosOne::X0,  &F_HJ_PosOne::X1,  &F_HJ_PosOne::X2,
    &F_HJ_PosOne::X3,  &F_HJ_PosOne::X4,  &F_HJ_PosOne::X5};

bool isRealmColumn(int x) { return x >= -kWidestRealmColumn && x <= kWidestRealmColumn; }

// The present visit, or the last one.
Ptr<WS_HJ_D> m_oWS_HJ_D;
ENDS_WITH(Game, m_oWS_HJ_D);

Ptr<F_HuanJingOneD> contentOfCell(const ExplorePosC_One_D& cell, const F_HJ_Pos& grid) {
  int id = 0;
  if (cell.name.empty() || cell.pos.count() != 2 || !G_Fun::readInt(cell.id, id)) return nullptr;
  return grid.getHJ_D(cell.pos[0], cell.pos[1]);
}

void addRealmEvent(MC_ActionOne_D& node, const ExplorePosC_One_D& cell, const Text& type) {
  if (type == "答题") {
    node.dt_id = cell.dt_id;
  } else if (type == "运气") {
    node.yq_num = cell.yq_num;
  } else if (type == "入口") {
    node.actionText = {"道之境", "武之境", "运之境"};
    node.resultTo = {"200503", "200504", "200505"};
  } else if (type == "密室") {
    node.actionText = {"打开"};
    node.resultTo = {"200506"};
  } else if (type == "时间") {
    node.actionText = {"修炼"};
    node.resultTo = {"200507"};
  } else if (type == "战斗") {
    node.speakText = {"呵呵，你可敢与我们一战？"};
    node.ft_id = node.id + "00";
    node.rewardName = {"幻境战斗"};
    node.rewardNum = List<float>{1};
    node.rewardRand = List<int>{100};
    node.rewardType = List<int>{1};
  }
}

}  // namespace

Text F_HJ_PosOne::getX(int x) const {
  return isRealmColumn(x) ? this->*kRealmColumns[x + kWidestRealmColumn] : Text();
}

void F_HJ_PosOne::setX(int x, const Text& key) {
  if (isRealmColumn(x)) this->*kRealmColumns[x + kWidestRealmColumn] = key;
}

void F_HJ_PosOne::setList(const List<Text>& list, int kind) {
  const bool isFull = kind == 0;
  if (list.count() != (isFull ? 11 : 5)) return logError("setList: wrong number of keys");
  for (int i = 0; i < list.count(); ++i) setX(isFull ? i - 5 : 2 * i - 4, list[i]);
}

Ptr<F_HuanJingOneD> F_HJ_Pos::getHJ_D(int x, int y) const {
  const Ptr<F_HJ_PosOne> row = dic.get(toText(y));
  return row ? F_HuanJing::getHJ_D(row->getX(x)) : nullptr;
}

Ptr<ExplorePlacePos_D> F_HJ_Pos::toPosD() const {
  const Ptr<ExplorePlacePos_D> table = New;
  for (const auto& [y, keys] : dic) {
    if (!keys) continue;
    const Ptr<ExplorePlacePosOne_D> places = New;
    places->id = y;
    for (int x = -kWidestRealmColumn; x <= kWidestRealmColumn; ++x) {
      const Text key = keys->getX(x);
      if (key.empty()) continue;
      if (const Ptr<F_HuanJingOneD> content = F_HuanJing::getHJ_D(key))
        places->setX(x, content->pos);
      else logError("config_f_huanjing.json has no key " + key.str());
    }
    table->data.set(y, places);
  }
  return table;
}

void F_HuanJing::Init() {
  m_oData = G_Fun::loadTable<F_HuanJingD>("/General/config_f_huanjing.json");
}

Ptr<F_HuanJingOneD> F_HuanJing::getHJ_D(const Text& key) {
  return m_oData && !key.empty() ? m_oData->data.get(key) : nullptr;
}

void F_HuanJing::setHJ_D(const Ptr<WS_HJ_D>& state) {
  if (!state->fb_pos_d) state->fb_pos_d = New;
  if (!state->fb_pocC_D) state->fb_pocC_D = New;
  auto& cells = state->fb_pocC_D->data;
  for (const Text& id : cells.keys()) {
    if (cells[id] && contentOfCell(*cells[id], *state->fb_pos_d)) continue;
    logError("cell " + id.str() + " of the illusion realm doesn't fit its grid");
    cells.remove(id);
  }
  m_oWS_HJ_D = state;
  ManageExploreData::setHuanJingD(state->fb_pos_d->toPosD(), state->fb_pos_d);
  ExplorePosDataManage::setHuanJingD(state->fb_pocC_D);
}

void F_HuanJing::countFight() {
  if (m_oWS_HJ_D && m_oWS_HJ_D->fb_winT < INT32_MAX) ++m_oWS_HJ_D->fb_winT;
}

float F_HuanJing::getHJ_Rate() {
  return m_oWS_HJ_D ? 1 + kRealmGrowthPerFight * float(m_oWS_HJ_D->fb_winT) : 1;
}

Ptr<MC_Action_D> F_HuanJing::getMCA(const ExplorePosC_D& cells, const F_HJ_Pos& grid) {
  const Ptr<MC_Action_D> table = New;
  for (const auto& [id, cell] : cells.data) {
    const Ptr<F_HuanJingOneD> content = contentOfCell(*cell, grid);
    if (!content) continue;
    const Ptr<MC_ActionOne_D> node = New;
    node->id = toText(kFirstRealmNode + table->data.count());
    node->name = cell->name;
    node->maxFriend = 100;
    node->roleNames = cell->roleNames;
    node->copyPos = {cell->id};
    node->posTo = {cell->id};
    node->isHuanJing = true;
    node->priorityName = {format("pos_{0}_{1}", cell->pos[0], cell->pos[1])};
    addRealmEvent(*node, *cell, content->type);
    table->data.set(node->id, node);
  }
  return table;
}

Ptr<MC_Action_D> F_HuanJing::getHuanJingMCA() {
  if (!m_oWS_HJ_D) return New;
  return getMCA(*m_oWS_HJ_D->fb_pocC_D, *m_oWS_HJ_D->fb_pos_d);
}
