// The tables of tasks and adventures.
#include "activities/rules/qi_yu_data.h"
#include "activities/rules/task_system.h"
#include "content/content.h"
#include "content/online_map.h"
#include "data/manage_wu_gong.h"
#include "data/world.h"
#include "interact/rules/node_rewards.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "world/rules/fu_ben.h"

namespace {

// The lines of the server's sources that report a deed.
std::string linesThatReportDeeds() {
  std::string lines;
  const std::string folder = platform::assetsFolder().str() + "/../server";
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    // Other extensions are passed over, so a deed reported from a header would count as
    // unreported.
    if (entry.path().extension() != ".cpp") continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      // The search is plain text, line by line: a deed is found later only if its quoted name
      // stands on a line that also holds `report(`. A call broken before the name doesn't count.
      if (line.find("report(") != line.npos) lines += line + "\n";
    }
  }
  return lines;
}

// A deed's subject is an item, a trial, a person of the upper world or the id of a node.
bool isKnownSubject(const content::OnlineMap& home, const Text& subject) {
  // Trials and placed persons both carry a `name`, so one generic lambda serves both searches.
  const auto isNamed = [&](const auto& entry) { return entry->name == subject; };
  return ME::ManageExplains::GI()->getDicExplains().has(subject) || home.node(subject) ||
         FuBenD_Ma::GI()->getD().values().find(isNamed) ||
         home.positions->data.values().find(isNamed);
}

class TaskTables : public content::OnlineMapTest {
 protected:
  void fault(const Text& row, const Text& words) {
    faults_.add("tasks and adventures", row.str(), words.str());
  }

  // A reward passes if it is one of the two kinds of money, which need no item row, or an item
  // whose type is set and isn't 道具. An unknown name fails like an empty type.
  void checkRewards(const Text& row, const List<Text>& names) {
    for (const Text& name : names) {
      const Ptr<explainsData> item = ME::ManageExplains::GI()->getDicExplains().get(name);
      const bool isMoney = name == "铜钱" || name == "仙玉";
      if (!isMoney && (!item || !item->type || item->type == "道具")) {
        fault(row, "pays " + name + ", which is no lasting item");
      }
    }
  }

 private:
  // Faults are gathered, not asserted, so one bad row doesn't hide the next. GoogleTest builds a
  // new fixture for each test, which keeps their lists apart.
  content::Faults faults_;
};

TEST_F(TaskTables, EveryTaskHasADeedThatIsReportedAndRewardsThatExist) {
  const std::string reports = linesThatReportDeeds();
  const content::OnlineMap home(4);
  const content::json::object goals = content::read("../server/tasks.json").at("goals").as_object();
  // Equal counts, together with the lookup of each task below, leave no goal without a task.
  EXPECT_EQ(int(goals.size()), TaskSystem::GI().getNameD().count());
  for (const auto& [name, task] : TaskSystem::GI().getNameD()) {
    checkRewards(name, task->r_name);
    checkRewards(name, task->lq_r_name);
    if (!task->need_lq && task->lq_r_name) fault(name, "pays for taking it, but can't be taken");
    const content::json::value* goal = goals.if_contains(name.str());
    if (!goal || content::number(*goal, "count") < 1 || content::text(*goal, "missing").empty()) {
      fault(name, "has no complete goal");
      // `goal` may be null here, and the checks below read through it.
      continue;
    }
    for (const content::json::value& entry : goal->at("deeds").as_array()) {
      const std::string deed(entry.as_string());
      // The quotes are part of the search: without them 历练 would be found in a line that reports
      // only 进历练. The sect's task is excused from the search.
      if (deed != TaskSystem::kSectTask && reports.find('"' + deed + '"') == reports.npos) {
        fault(name, "waits for the deed " + deed + ", which no handler reports");
      }
      if (task->need_lq && (deed == "历练" || deed == "进历练")) {
        fault(name, "forgets a trial that was cleared before it is taken");
      }
    }
    // A goal may do without a subject; only a subject that is given has to be known.
    const Text subject = content::text(*goal, "subject");
    if (subject && !isKnownSubject(home, subject)) fault(name, "waits for the unknown " + subject);
  }
}

TEST_F(TaskTables, JumpsLeadToSomebody) {
  content::OnlineMap home(4);
  for (const auto& [name, task] : TaskSystem::GI().getNameD()) {
    if (task->jump.empty()) continue;
    const TaskSystem::Place* place = TaskSystem::getPlace(task->jump);
    // `place` is null for an unknown jump, so this stays false and the jump is reported like one
    // to an empty spot. A place that names no person accepts anybody at exactly its coordinates.
    bool isThere = false;
    for (const auto& [id, entry] : home.positions->data) {
      isThere |= place && entry->pos && entry->m_vPos.x == place->x &&
                 entry->m_vPos.y == place->y && (!place->person || entry->name == place->person);
    }
    if (!isThere) fault(name, "jumps to " + task->jump + ", where nobody waits");
  }
}

// The reverse of the jump check: a place that stays in the list after its last task is gone shows
// up here.
TEST_F(TaskTables, EveryPlaceIsTheJumpOfATask) {
  List<Text> jumps = New;
  for (const auto& [name, task] : TaskSystem::GI().getNameD()) jumps.add(task->jump);
  for (const TaskSystem::Place& place : TaskSystem::places()) {
    if (!jumps.has(place.name)) fault(place.name, "is the jump of no task");
  }
}

TEST_F(TaskTables, AdventuresLeadToWhatExistsInEveryRealm) {
  content::OnlineMap home(4);
  List<Text> categories = {"日常"};
  for (int realm = 1; realm <= XiuLianJingJie::GI()->getMax()->JJ_Idx; ++realm) {
    const Text word = XiuLianJingJie::GI()->realmWord(realm).sub(0, 2);
    // The word joins the list after this check, so two realms with the same shortened word fail,
    // as does a realm without adventures.
    EXPECT_FALSE(categories.has(word) || QiYuData::GI().getList4Type(word).empty()) << word.str();
    categories.add(word);
  }
  for (const auto& [id, row] : QiYuData::GI().getAll()) {
    for (const Text& category : row->type) {
      if (!categories.has(category)) fault(id, "is listed under " + category);
    }
    if (row->a_to_id && !home.node(row->a_to_id)) fault(id, "has no node " + row->a_to_id);
    // An `fb_id` of 0 means no trial, just as an empty `a_to_id` means no node.
    if (row->fb_id != 0 && !FuBenD_Ma::GI()->getD4ID(toText(row->fb_id))) fault(id, "has no trial");
    if (row->specialKind()) {
      if (QiYuData::getDicED(row->specialKind()).empty()) fault(id, "has nothing to choose from");
    } else if (!row->isAptitude()) {
      // Gains of body and mind are no items and have no item row, so they must not reach
      // `checkRewards`.
      for (const Text& name : row->AddKey) {
        if (gainOf(name) != Gain::Body && gainOf(name) != Gain::Mind) checkRewards(id, {name});
      }
    }
  }
}

// Fragments come from drops (`b_rate`), from heaven's way for every graded art, from the art that
// names them for the abbot, or from a task or an adventure.
TEST_F(TaskTables, EveryArtThatIsSoldOrPaidOnlineHasFragmentsToTrainIt) {
  List<Text> paid = New;
  for (const auto& [name, task] : TaskSystem::GI().getNameD()) {
    paid.addAll(task->r_name);
    paid.addAll(task->lq_r_name);
  }
  for (const auto& [id, row] : QiYuData::GI().getAll()) paid.addAll(row->AddKey);
  // This is a copy because fragments are added to it below, while `paid` must keep to what tasks
  // and adventures pay.
  List<Text> yielded = paid.copy();
  for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
    if (art->br_lv > 0) yielded.add(art->m_sName + "碎片");
    if (art->CanWuGF) yielded.add(art->CanWuGF + "碎片");
  }
  for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
    if (!explainsData::isArt(e->type)) continue;
    const bool isOnline = paid.has(name) || e->sellName.has("三界商人") || e->buyXY4Lou > 0;
    // An art that can't be had online isn't checked. For one that can, a single source is enough:
    // a drop rate of its own, or its name with 碎片 among the yielded.
    if (isOnline && e->b_rate.empty() && !yielded.has(name + "碎片")) {
      fault(name, "has fragments that nothing yields");
    }
  }
}

}  // namespace
