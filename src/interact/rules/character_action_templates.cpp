// Short entries of the tables that grow into whole conversations.
#include "base/log.h"
#include "core/tools.h"
#include "interact/rules/manage_character_action.h"

namespace {

using Step = Ptr<MC_ActionOne_D>;
const char* const kClose = "关闭对话框";

Step newStep(const Text& id) {
  Step step = New;
  step->id = id;
  return step;
}

void setButtons(MC_ActionOne_D& step, const List<Text>& texts, const List<Text>& to) {
  step.actionText = texts;
  step.resultTo = to;
}

void addButton(MC_ActionOne_D& step, const Text& text, const Text& to) {
  step.actionText.add(text);
  step.resultTo.add(to);
}

void addGiveUp(MC_ActionOne_D& step) {
  if (step.isHuanJing) addButton(step, "放弃", "200500");
}

void copyRewards(MC_ActionOne_D& to, const MC_ActionOne_D& from) {
  to.rewardName = from.rewardName;
  to.rewardNum = from.rewardNum;
  to.rewardRand = from.rewardRand;
  to.rewardType = from.rewardType;
}

void copyCost(MC_ActionOne_D& to, const MC_ActionOne_D& from) {
  to.costName = from.costName;
  to.costNum = from.costNum;
}

// What the grown steps have taken over leaves the template.
void clearTemplate(MC_ActionOne_D& step) {
  step.speakText = nullptr;
  copyCost(step, MC_ActionOne_D());
  copyRewards(step, MC_ActionOne_D());
}

Step talkStep(const MC_ActionOne_D& from, const Text& id, const Text& speech = {}) {
  Step step = newStep(id);
  step->speakText = speech ? List<Text>{speech} : from.speakText;
  step->showText = from.showText;
  step->rewardName = {kClose};
  return step;
}

Step battleStep(const Text& id, const Text& won, const Text& lost) {
  Step step = newStep(id);
  step->rewardName = {"战斗", kClose};
  step->battleEndTo = {won, lost};
  return step;
}

// A sect: talk, its task, what it asks for, giving up.
void growSect(MC_Action_D& table, MC_ActionOne_D& from) {
  const int base = G_Fun::String2Int(from.id) * 100;
  const Text& type = from.special_type;
  if (type != "宗门" && type != "宗门-普通" && !type.has("宗门-神兵")) return;
  const Text talk = toText(base + 1), give = toText(base + 2), task = toText(base + 3),
             leave = toText(base + 4);

  addStep(table, talkStep(from, talk));

  Step one = newStep(give);
  one->rewardName = {kClose, "宗门给予"};
  one->rewardNum = {-1, float(base + 3)};
  one->rewardType = {0, 0};
  copyCost(*one, from);
  one->name = from.name;
  one->special_type = type;
  one->DiaoLuoID = base + 3;
  Step todo = newStep(task);
  todo->name = from.name;
  copyRewards(*todo, from);
  copyCost(*todo, from);
  todo->isCostNet = from.isCostNet;
  todo->special_type = type;
  addStep(table, one);
  addStep(table, todo);

  Step stop = newStep(leave);
  stop->name = from.name;
  stop->special_type = type;
  stop->fq_num = from.fq_num;
  stop->isFangQi = true;
  stop->rewardNum = {float(base + 3)};
  addStep(table, stop);

  setButtons(from, {"谈话", "任务", "给予", "放弃"}, {talk, task, give, leave});
  clearTemplate(from);
}

// A duel: talk, a gift, what the person carries, the duel and its prize.
void growDuel(MC_Action_D& table, MC_ActionOne_D& from) {
  const int base = G_Fun::String2Int(from.pk_id);
  auto id = [&](int i) { return toText(base + i); };

  Step give = newStep(id(2));
  give->rewardName = {"好友给予"};
  give->rewardNum = {float(base + 3)};
  give->rewardType = {0};
  copyCost(*give, from);
  give->name = from.name;
  give->giveType = from.giveType;
  give->giveLC = from.giveLC;
  if (from.isCostNet) give->DiaoLuoID = base + 3;

  Step look = newStep(id(3));
  look->speakText = {format("我在寻找 {0} 个 {1}。", from.costNum[0], from.costName[0])};
  look->name = from.name;
  copyRewards(*look, from);
  if (from.isCostNet) copyCost(*look, from);
  look->isCostNet = from.isCostNet;
  from.isCostNet = false;
  look->m_oMCA_E = MCA_E::DiaoLuo;
  look->showText = "你观察他身上 有 ";

  Step duel = battleStep(id(4), id(5), "61004");
  duel->costName = {"决斗许可"};
  duel->costNum = {1};
  duel->roleNames = from.roleNames.copy();

  Step won = newStep(id(5));
  won->rewardName = from.rewardName.copy();
  won->rewardNum = from.rewardNum.copy();
  won->rewardRand = from.rewardRand.copy();
  won->rewardType = from.rewardType.copy();
  won->rewardName.addAll({"好友度", "free_立场"});
  won->rewardNum.addAll({-20, -1});
  won->rewardRand.addAll({0, 0});
  won->rewardType.addAll({0, 0});
  won->name = from.name;
  won->f_pk_id = from.id;
  won->speakText = {"呵呵，下次你就没那么好运气了。", "少侠饶命，我不是你的对手。"};

  for (const Step& step : {duel, look, talkStep(from, id(1)), give, won}) addStep(table, step);
  setButtons(from, {"谈话", "给予", "掉落", "决斗"}, {id(1), id(2), id(3), id(4)});
  clearTemplate(from);
}

void growQuiz(MC_ActionOne_D& from) {
  setButtons(from, {"解惑"}, {"200501"});
  addGiveUp(from);
  clearTemplate(from);
}

void growRemnantSoul(MC_Action_D& table, MC_ActionOne_D& from) {
  Step talk = newStep(toText(G_Fun::String2Int(from.id) * 100 + 1));
  talk->speakText = {
      format("吾纵横四海，这是吾之一缕残魂，如果你若给予{0}灵石，吾恢复一定实力后定"
             "当有所回报。",
             from.yq_num)};
  talk->showText = from.showText;
  talk->rewardName = {kClose};
  addStep(table, talk);
  setButtons(from, {"谈话", "给予"}, {talk->id, "200502"});
  addGiveUp(from);
  clearTemplate(from);
}

// One person at one of several places, to talk with or to fight.
void growFight(MC_Action_D& table, MC_ActionOne_D& from, const Text& posID, const Text& speech) {
  const Ptr<ExplorePosDataManage>& places = ExplorePosDataManage::GI();
  Ptr<ExplorePosC_One_D> place = places ? places->getDById(posID) : nullptr;
  if (place) from.priorityName = {format("pos_{0}_{1}", place->m_vPos.x, place->m_vPos.y)};
  from.isFirstShow = true;  // he waits until he is spoken to
  if (!from.ft_id) {
    Step talk = talkStep(from, from.id + "_谈话", speech);
    setButtons(from, {"谈话"}, {talk->id});
    return addStep(table, talk);
  }
  const int base = G_Fun::String2Int(from.ft_id);
  auto id = [&](int i) { return toText(base + i); };
  setButtons(from, {"谈话", "战斗", "快速战斗"}, {id(1), id(2), id(4)});
  addGiveUp(from);

  Step won = newStep(id(3));
  copyRewards(*won, from);
  won->f_pk_id = from.id;
  won->isPassDayDel = from.isPassDayDel;
  won->posSave = from.posSave;
  if (from.win_id_text.count() > 0) won->speakText = {from.win_id_text[0]};
  if (from.win_id_text.count() > 1) won->showText = from.win_id_text[1];
  won->posTo = {posID};
  for (const Text& to : from.posTo) {
    if (!won->posTo.has(to)) won->posTo.add(to);
  }

  Step quick = battleStep(id(4), id(3), "61005");
  quick->isFastBattle = true;
  addStep(table, talkStep(from, id(1), speech));
  addStep(table, won);
  addStep(table, battleStep(id(2), id(3), "61005"));
  addStep(table, quick);
}

void growCopies(MC_Action_D& table, const Step& from) {
  const int base = from->ft_id ? G_Fun::String2Int(from->ft_id) : 0;
  table.data.remove(from->id);
  for (int i = 0; i < from->copyPos.count(); ++i) {
    Step copy = i ? from->memberClone() : from;
    const Text place = from->copyPos[i];
    if (!from->ft_id) {
      copy->id = place;
    } else if (i) {
      copy->id = copy->ft_id = toText(base + 10 * i);
    }
    growFight(table, *copy, place.replace("\n", ""), from->copySpeak.get(i));
    addStep(table, copy);
  }
  clearTemplate(*from);
}

// A personality: what the player may do with it, in three groups.
void growPersonality(MC_Action_D& table, MC_ActionOne_D& from) {
  if (from.xg_k.count() != from.xg_type.count() || from.xg_k.count() != from.xg_v.count()) {
    logError("CheckBase4XG " + from.id.str());
  }
  auto to = [&](const List<Text>& labels) {
    List<Text> ids = New;
    for (const Text& label : labels) ids.add(from.id + "_" + label);
    return ids;
  };
  auto group = [&](const Text& label, const List<Text>& buttons) {
    Step step = newStep(from.id + "_" + label);
    step->rewardName = {"子窗口"};
    setButtons(*step, buttons, to(buttons));
    addStep(table, step);
    for (const Text& button : buttons) {
      if (button == "谈话") {
        Step talk = newStep(from.id + "_谈话");
        talk->speakText = from.speakText;
        talk->rewardName = {kClose};
        addStep(table, talk);
        continue;
      }
      Step leaf = newStep(from.id + "_" + button);
      leaf->rewardName = {kClose, "性格_" + button};
      if (button == "赠送") {
        leaf->xg_type = from.xg_type;
        leaf->xg_k = from.xg_k;
        leaf->xg_v = from.xg_v;
      }
      addStep(table, leaf);
    }
    return step;
  };

  const Ptr<MCA_XG_OneD> need = from.getXG_One("赠送物品"), have = from.getXG_One("身上物品");
  Step common = group("普通行为", {"谈话", "赠送", "求助", "邀请"});
  Text speech = "";
  if (need) {
    speech += format("该人物喜好：{0}{1}。\n", need->key,
                     need->num == 1 ? Text("") : format("({0}个)", need->num));
    Step end = newStep(from.id + "_赠送_结束");
    end->rewardName = {"好友度"};
    end->rewardNum = {10};
    end->costName = {need->key};
    end->costNum = {need->num};
    end->name = from.name;
    end->isRepeat4Free = true;
    addStep(table, end);
  }
  if (!have) speech += "该人物身上并没有特殊物品。\n";
  if (speech) common->speakText = {speech};
  group("示好", {"给予", "感化", "请教"});
  group("敌对", {"挑衅", "偷窃", "索取", "夺舍"});

  const List<Text> groups = {"普通行为", "示好", "敌对"};
  setButtons(from, groups, to(groups));
  from.isFirstShow = true;
}

void growGift(MC_Action_D& table, MC_ActionOne_D& from) {
  Step talk = talkStep(from, from.id + "_谈话"), give = newStep(from.id + "_给予");
  copyRewards(*give, from);
  copyCost(*give, from);
  give->name = from.name;
  give->giveType = from.giveType;
  give->giveLC = from.giveLC;
  addStep(table, talk);
  addStep(table, give);
  setButtons(from, {"谈话", "给予"}, {talk->id, give->id});
  from.speakText = nullptr;
}

void grow(MC_Action_D& table, const Step& step) {
  if (step->special_type) return growSect(table, *step);
  if (step->pk_id) return growDuel(table, *step);
  if (step->dt_id) return growQuiz(*step);
  if (step->yq_num) return growRemnantSoul(table, *step);
  if (step->xg_id) return growPersonality(table, *step);
  if (step->cost_id) return growGift(table, *step);
  if (step->copyPos && (step->copySpeak || step->ft_id)) growCopies(table, step);
}

}  // namespace

void growTemplates(MC_Action_D& table) {
  for (const Step& step : table.data.values()) {
    try {
      grow(table, step);
    } catch (...) {
      logCaught("the interaction template " + step->id.str());
    }
  }
}
