/*
 * Keeps the map nodes that an editor's account uploads, and lets that account run them. An upload
 * is checked, expanded and stored in a record beside the account; later that record is merged into
 * the seat's map, or searched for a node that the map lacks. The search has to prove a way to the
 * node, because a request names just a target and an origin. Two further requests trim the nodes
 * run in a trial and reset the player's condition. All of this depends on `isEditor`, which reads
 * the global that `setEditors` replaces.
 */
#include "server/editor.h"

#include <algorithm>

#include "base/type_of.h"
#include "core/json.h"
#include "core/tools.h"
#include "editor/rules/map_edits.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/editor_messages.h"
#include "persons/rules/manage_person.h"
#include "server/trials/trial_progress.h"
#include "server/world/nodes.h"
#include "world/rules/placement.h"

namespace server {

// An account's uploaded nodes, with their templates expanded.
struct AuthoredNodes : Record {
  NodeDic nodes = New;
  FIELDS(AuthoredNodes, nodes)
};

namespace {

constexpr int kMostAuthoredNodes = 5000;
// 2 << 20 is 2,097,152 bytes, measured on the nodes' JSON both before and after expansion.
constexpr size_t kMostAuthoredBytes = 2 << 20;
constexpr int kLargestTemplateId = 10'000'000;  // expansion computes further ids from it
constexpr int kDeepestSubWindow = 20;

Editors admittedEditors;

bool isEditor(const Account& account) {
  if (admittedEditors.isEverybody) return true;
  if (admittedEditors.logins.empty()) return false;
  const Text login = sqlRow("SELECT user_name FROM accounts WHERE id = ?", account.id())->text(0);
  return std::ranges::count(admittedEditors.logins, login.str()) > 0;
}

void needEditor(const Account& account) {
  if (!isEditor(account)) refuse("该账号不能在本服务器使用编辑器。");
}

// The node's own id has to be a number just when `special_type` or `yq_num` is set; otherwise an
// empty text stands in for it. Empty ids pass, so "" and "10000000" are accepted, while
// "10000001", "-1" and "abc" are not.
bool hasTemplateIds(const MC_ActionOne_D& node) {
  const Text own = node.special_type || node.yq_num != 0 ? node.id : Text();
  return std::ranges::all_of(std::vector{own, node.pk_id, node.ft_id}, [](const Text& id) {
    int number = 0;
    return !id || (G_Fun::readInt(id, number) && number >= 0 && number <= kLargestTemplateId);
  });
}

// The key must equal the node's own id, because later lookups go by the key while paths are
// compared by id. Each extra position counts as a node: one with four entries in `copyPos` adds 5
// to the count.
void checkUpload(const NodeDic& nodes) {
  int count = 0;
  for (const auto& [id, node] : nodes) {
    if (!node || id.empty() || node->id != id || !hasTemplateIds(*node)) refuse(kBadRequest);
    if (const Text fault = mapEdits::rewardFault(*node)) refuse(fault);
    count += 1 + node->copyPos.count();
  }
  if (count > kMostAuthoredNodes) refuse(format("一张地图最多{0}个行动。", kMostAuthoredNodes));
}

void checkUploadSize(const NodeDic& nodes) {
  if (G_Fun::getObToJosn(nodes).str().size() > kMostAuthoredBytes) refuse("这张地图太大了。");
}

void storeAuthoredNodes(Call& c, const WS_ED_SaveActionC& ask) {
  needEditor(c);
  if (ask.fb_id != toText(EditFiles::kOwnMap)) {
    refuse("服务器只收地图列表里那张地图的行动，这次改动只留在本机。");
  }
  checkUpload(ask.dic);
  // The size is checked twice: here before any work is spent on expansion, and again afterwards
  // because the expanded table is what gets stored.
  checkUploadSize(ask.dic);
  MC_Action_D table;
  // Expansion works on clones in a table of its own, and the record is replaced only once the
  // result has passed. A refusal before that leaves the former upload in place.
  for (const auto& [id, node] : ask.dic) table.data.set(id, node->Clone());
  growTemplates(table);
  checkUploadSize(table.data);
  c.accountRecord<AuthoredNodes>().nodes = table.data;
  c.pushToAccount(kED_ConvertEnd, NoBody());
}

// Adds the author's nodes to the seat's map, which lasts for this transaction, and returns them.
NodeDic addAuthoredNodes(Seat& seat) {
  if (!isEditor(seat)) return nullptr;
  const NodeDic authored = seat.accountRecord<AuthoredNodes>().nodes;
  NodeDic& map = seat.map().m_oMCA->getNowD()->data;
  for (const auto& [id, node] : authored) map.tryAdd(id, node);
  return authored;
}

// Whether a person would begin with this node. Only the author's device knows his cell and events.
bool isOpenStart(const MC_ActionOne_D& start) {
  // The conditions are removed from a clone, since the original belongs to the stored record.
  const Ptr<MC_ActionOne_D> bare = start.Clone();
  bare->priorityName.removeIf(
      [](const Text& one) { return one.has(mapEdits::kCondition) || one.has("pos_"); });
  // A throwaway rule object that holds this single node: whether the rules would pick it then
  // depends on the node itself, not on its rivals in the map.
  ManageCharacterAction person;
  person.m_oData = New;
  person.m_oData->name_data.set(bare->name, {bare});
  return bool(person.getFirstAction(bare->name, nullptr));
}

// Whose popup can show the node now; none when nobody's can.
Text personShowing(const NodeDic& nodes, Ptr<MC_ActionOne_D> shown) {
  // Walks backwards from a popup to the node that leads to it, until one opens no popup; that
  // one's person is the answer if he could begin with it. For A to B to C, where B and C open
  // popups, C yields A's person. The depth limit also ends a walk through nodes that lead to each
  // other in a circle.
  for (int depth = 0; shown && depth < kDeepestSubWindow; ++depth) {
    if (!opensPopup(*shown)) return shown->name && isOpenStart(*shown) ? shown->name : Text();
    shown = mapEdits::firstLeadingTo(nodes, shown->id);
  }
  return nullptr;
}

// Makes the fighters of the author's part known to the seat, which stands on another one.
void admitFighters(const NodePath& path) {
  ManagePerson& persons = *ManagePerson::GI();
  List<Text> names = {path.person};
  names.addAll(path.from->roleNames);
  names.addAll(path.from->joinNames);
  for (const Text& name : names) {
    if (persons.getPDByName(name, false, false, true)) continue;
    const Ptr<M_PData> fighter = persons.getPD4FuBen(name, toText(EditFiles::kOwnMap));
    if (!fighter) refuse("并没有" + name + "这个角色");
    persons.m_dicNetName4PD.set(name, fighter);
  }
}

// A listener that fills `path` or leaves it as it is. Failed checks return quietly; a refusal
// comes only from `admitFighters`, when a fighter can't be found.
void findAuthoredNode(Call& c, const WS_FreeFB_RunOneC& ask, std::optional<NodePath>& path) {
  if (path || c.map().m_oMCA->getActionByID(ask.id, true)) return;
  const NodeDic nodes = addAuthoredNodes(c);
  const Ptr<MC_ActionOne_D> to = nodes.get(ask.id);
  if (!to || to->isCostNet || to->isFangQi || to->a_cb_type) return;
  // A fight may be asked for from the line-up, whose id is no authored node. The origin is then
  // the first node found leading to the target.
  const bool isFromLineUp = ask.f_id == kLineUpNode && startsFight(*to);
  const Ptr<MC_ActionOne_D> from =
      isFromLineUp ? mapEdits::firstLeadingTo(nodes, ask.id) : nodes.get(ask.f_id);
  // The origin came from the client, so it must really list the target among its results.
  if (!from || !from->resultTo.has(ask.id)) return;
  const Text person = personShowing(nodes, from);
  if (!person) return;
  path = NodePath{person, nullptr, from, to};
  if (startsFight(*to)) admitFighters(*path);
}

// The client lists a node that has run during this visit by the positions that it has moved.
WS_ED_SaveFB_ResultRC narrowRunSet(Call& c, const WS_ED_SaveFB_ResultC& ask) {
  needEditor(c);
  trials::Run* run = trials::runOf(c);
  if (!run) refuse("你不在历练中。");
  const ManageCharacterAction& nodes = *c.map().m_oMCA;
  const auto isListed = [&](const Text& id) { return ask.dic_run.get(id); };
  List<Text> kept = New;
  ManageSave::GI()->ClearRemovePD();
  // Walks the server's own list, not the client's, so a request can shrink the set but never add
  // to it.
  for (const Text& id : trials::nodesRunHere(c).keys()) {
    const Ptr<MC_ActionOne_D> node = nodes.getActionByID(id, true);
    // A node stays if its own id is listed or one of its `posTo` is: with `posTo` of p1 and p2, a
    // listed p2 is enough, and both entries are then marked as run.
    if (!node || (!isListed(id) && !node->posTo.find(isListed))) continue;
    kept.add(id);
    for (const Text& moved : node->posTo) {
      if (const auto entry = ExplorePosDataManage::GI()->getDById(moved)) markEntryRun(*entry);
    }
  }
  run->nodesRun.set(toText(c.position().part), kept);
  WS_ED_SaveFB_ResultRC reply;
  reply.dic_run = trials::nodesRunHere(c);
  return reply;
}

WS_ED_OneEventRC applyEditorEvent(Call& c, const WS_ED_OneEventC& ask) {
  needEditor(c);
  if (ask.key != "满血") refuse(kBadRequest);
  // Both get -1 rather than a maximum computed here.
  c.player().m_uPD_NowHP = c.player().m_uPD_NowMP = -1;
  WS_ED_OneEventRC reply;
  reply.key = ask.key;
  return reply;
}

const Feature kEditor("editor", [] {
  on(kED_SaveAction, storeAuthoredNodes);
  on(kED_SaveFB_Result, narrowRunSet);
  on(kED_OneEvent, applyEditorEvent);
  hooks::findNode.add(findAuthoredNode);
  hooks::completeMap.add([](Seat& seat) { addAuthoredNodes(seat); });
});

}  // namespace

// Replaces the whole setting; nothing of the former list remains.
void setEditors(Editors editors) { admittedEditors = std::move(editors); }

}  // namespace server
