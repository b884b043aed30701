// What the popup tells about whom it shows.
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "battle/rules/post_cb_data.h"
#include "core/numerals.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "data/xing_ge_data.h"
#include "faction/shi_li_ma.h"
#include "interact/character_win.h"
#include "net/protocol/gather_messages.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/party_rules.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

using UI_Fun::getUILabelString;

namespace {

// The age of a person whose record says `num`. In the story everybody grows older with the
// calendar. Online, where a day is two years, only the player and his family do, from their birth.
Text getCharacterAge(const Text& n, int num) {
  const int year = TimeManage::GI().getTimeD()->m_uY;
  const ManageSave& saves = *ManageSave::GI();
  int yearsPassed = Manage::isStory() ? year : 0;
  for (const PD_SD_E e : {PD_SD_E::PD_Son, PD_SD_E::PD_Wife}) {
    for (const Ptr<PD_SD>& one : saves.getPDByE(e, true)) {
      if (one->n == n) yearsPassed = one->getNowAge(Manage::m_uSeverStartT, year);
    }
  }
  if (!Manage::isStory() && n == Manage::m_sNickName) {
    const int birth = saves.SD->m_oBirthT - Manage::m_uSeverStartT;
    yearsPassed = year - TimeManage::getTimeD_ByIntNum(birth)->m_uY;
  }
  return ageNumToS(yearsPassed + num);
}

Text realmLines(const Ptr<M_PData>& pd, const Text& pronoun) {
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  return "\n" + pronoun + "炼体造诣在" + realms.getZhiZiColorS(pd, JJEnum::炼体, true) + "\n" +
         pronoun + "修真境界在" + realms.getZhiZiColorS(pd, JJEnum::修真, true);
}

// What a popup of its own kind tells in place of a description; none for the others.
const char* rulesForPersons(CW_TypeEnum type) {
  switch (type) {
    case CW_TypeEnum::改名:
      return "\n需要注意的是一人只能改一次名，该子嗣当达到十岁时，会自动加入势力，那时将不能使其隐居江湖。"
             "可以在家族界面中让其隐居。";
    case CW_TypeEnum::比武:
      return "\n现在比武需选择自己的所在阶段的小组进行比试，分组以通过渡劫难度划分，不同小组的奖励会不同，"
             "金丹期包括金丹以下的所有境界。";
    default: return nullptr;
  }
}

const char* rulesForPlaces(CW_TypeEnum type) {
  switch (type) {
    case CW_TypeEnum::宗门创建:
      return "\n创立之前需设定宗门名称，需注意的是创立宗门需要1000灵石以及修为在元婴期以上，名称若不和谐，"
             "被人举报后系统将自动改名。";
    case CW_TypeEnum::宗门加入:
      return "\n加入宗门可以学习战斗功法以及生活技能，还可以领取宗门任务，你还在等什么，快找个宗门加入~";
    case CW_TypeEnum::捐献:
      return "\n捐献灵石给宗门，可以获得一定数量的贡献值，最低数量不能低于10个。";
    case CW_TypeEnum::宗门战力要求:
      return "\n这里可以设定玩家加入本宗门所需的最低主角战斗力。只有高于此战斗力的玩家才可以加入本宗。";
    default: return nullptr;
  }
}

}  // namespace

CharacterWin::Shown CharacterWin::setRoleInfo(bool isCheckHJ) {
  Shown shown;
  if (m_oC_D->isRole) {
    shown.friendship = showPerson(isCheckHJ);
  } else {
    shown.city = showPlace(isCheckHJ);
  }
  if (m_oE_Type == CW_TypeEnum::子窗口) showSubWindow();
  return shown;
}

Text CharacterWin::getXingGeString(const Text& pre, const Ptr<M_PData>& _d) const {
  if (m_oC_D->isUnShowXG) return pre;
  const Ptr<XingGeDataOneD> row = XingGeData::GI()->getDByName(_d->m_oTF_D->m_sTF_XG);
  return row ? pre + row->explain : pre;
}

double CharacterWin::friendship() const {
  const double own = ManageSave::GI()->getFriend(title_);
  return stance_ ? std::clamp(own + player().m_uLiChang * *stance_ / 2, 0.0, 100.0) : own;
}

double CharacterWin::showPerson(bool isCheckHJ) {
  const CharacterOne_D& d = *m_oC_D;
  // Somebody whose realms aren't shown needs no row in the person file.
  const Ptr<M_PData> pd =
      ManagePerson::GI()->getPDByName(d.name, !d.isUnShowXiuWei, isCheckHJ, true);
  // Nobody is his own friend.
  if (pd && !pd->m_bIsPlayer && (Manage::m_uNowChapter == 1 || Manage::m_uNowChapter == 2)) {
    stance_ = pd->m_uLiChang;
  }
  const double f = friendship();
  m_oFriendL->setText(f == -1 ? Text("") : Text("好友度：") + toInt(f));

  const Text pronoun = d.isAnimal ? "它" : d.isMale ? "他" : "她";
  Text age = d.age ? getCharacterAge(title_, ageToNumF(d.age)) + "岁，" : Text("");
  if (age && !Manage::isStory()) {
    const Ptr<M_PData> known = ManagePerson::GI()->getPDByName(d.name, false, false, false);
    if (known && !known->m_bIsPlayer) {
      age = d.age == "零" ? Text("不满十岁，") : "约" + d.age + "多岁，";
    }
  }
  Text looks = "", company = "";
  if (m_oE_Type == CW_TypeEnum::队友) {
    company = companions(pronoun);
  } else if (age && d.zhangxiang) {
    looks = "\n" + pronoun + "看起来" + age + pronoun + "生得" +
            getUILabelString(UI_Fun::magenta, d.zhangxiang) + "。";
  }
  const Text told = pd ? getXingGeString(d.explain, pd) : d.explain;
  if (d.isShowInput) {
    m_oLabel->setText(told);
  } else if (!pd) {
    m_oLabel->setText(told + looks);
  } else if (!d.isUnShowXiuWei) {
    const Ptr<BattleRoleData> fighter = Calculate::getShownFighter(pd);
    m_oLabel->setText(told + looks + realmLines(pd, pronoun) + "\n" + pronoun + "看起来" +
                      getHpS(float(fighter->hp), float(fighter->max_hp)) +
                      getMpS(float(fighter->mp), float(fighter->max_mp)) + company);
  }
  if (const char* rules = rulesForPersons(m_oE_Type)) m_oLabel->setText(rules);
  if (!pd) return f;
  m_oMoneyL->setText(m_oE_Type == CW_TypeEnum::战斗信息
                         ? "灵石:" + toText(toInt64(pd->getLS_Num()))
                         : VerUI_Ma::GI().getPD_PreTongQianS() + ":" +
                               VerUI_Ma::GI().getPD_TongQianS(pd->m_uTongQian));
  m_oLiChangL->setText(getLiChangS(pd->m_uLiChang));
  return f;
}

// Who fights beside the first one, and beside the player; without a pronoun only the latter.
Text CharacterWin::companions(const Text& pronoun) const {
  const Ptr<PostCB_Data> line = m_oPostData.get<Ptr<PostCB_Data>>();
  int free = partyRules::kMostCompanions - player().getAryDW().count();
  List<Text> his = New, mine = New, tooMany = New;
  for (int i = 1; i < line->listCBD.count(); ++i) {
    const CharacterBattleData& one = *line->listCBD[i];
    (!one.isPlayerTeam ? his : free-- > 0 ? mine : tooMany).add(one.name);
  }
  Text out = "";
  if (pronoun && !his.empty()) {
    out += "\n" + pronoun + "还有下列同伴:" + getUILabelString(UI_Fun::magenta, join(his, "，")) +
           "。";
  }
  if (!mine.empty()) {
    out += "\n你有如下同伴临时加入:" + getUILabelString(UI_Fun::cyan, join(mine, "，")) + "。";
  }
  if (!tooMany.empty()) {
    out += "\n" + getUILabelString(UI_Fun::cyan, join(tooMany, "，")) +
           "也想帮忙，可你的队伍已经满了。点名字，看看你少带了谁。";
  }
  return out;
}

Ptr<ExploreCityPosD_One> CharacterWin::showPlace(bool isCheckHJ) {
  const CharacterOne_D& d = *m_oC_D;
  m_oFriendL->setText("");
  Text told = d.explain;
  ManagePerson& persons = *ManagePerson::GI();
  if (Ptr<M_PData> pd = persons.getPDByName(d.name, false, isCheckHJ, true)) {
    told = getXingGeString(told, pd);
  }
  if (told.has("#渡劫")) {
    const Ptr<JingJieOneData> cap =
        XiuLianJingJie::GI()->getCanToJJ(persons.m_oPlayerPD->m_uJJ_Idx, false, false);
    told = told.replace("#渡劫", "") +
           (cap ? "\n若要降低渡劫难度，需要使用" + numToString(cap->yaoV) + "颗" + cap->yaoK + "。"
                : Text("\n你已经到达目前三界最高境界，无法在提升。"));
  }
  const bool isDungeon = m_oE_Type == CW_TypeEnum::副本 || m_oE_Type == CW_TypeEnum::挂机 ||
                         m_oE_Type == CW_TypeEnum::挂机奖励 || m_oE_Type == CW_TypeEnum::人物副本;
  const Ptr<M_PData> pd = persons.getPDByName(d.name, false, false, true);
  if (pd && !isDungeon && !d.name.has("雷劫") && !d.isUnShowXiuWei) {
    told += "\n" + realmLines(pd, "");
  }
  if (m_oE_Type == CW_TypeEnum::队友) told += companions("它");
  Ptr<ExploreCityPosD_One> city;
  if (m_oCOD && ExploreManage::GI()) city = ExploreManage::GI()->getCityD_ByPos(m_oCOD->m_vPos);
  if (city) {
    SetCityS(*city);
  } else {
    m_oLabel->setText(told);
  }
  if (const char* rules = rulesForPlaces(m_oE_Type)) m_oLabel->setText(rules);
  if (m_oE_Type == CW_TypeEnum::种植) setRoleInfoZZ();
  if (m_oE_Type == CW_TypeEnum::人物副本_提升) showUpkeep();
  if (isDungeon || m_oE_Type == CW_TypeEnum::副本通过) showDungeon();
  return city;
}

void CharacterWin::showDungeon() {
  const FuBenOne_D& fb = *m_oPostData.get<Ptr<FuBenOne_D>>();
  const bool isPerson = m_oE_Type == CW_TypeEnum::人物副本;
  Text s = m_oLabel->text() + "\n\n";
  if (fb.costName) {
    s += fb.costType.get(0) != 0 ? "拥有：" : "消耗：";
    for (int i = 0; i < fb.costName.count(); ++i) {
      const Text unit = fb.costName[i] == "行动力" ? "点" : "个";
      s += toText(fb.costNum.get(i)) + unit +
           getUILabelString(UI_Fun::magenta, " " + fb.costName[i] + " ");
    }
  }
  List<Text> rewards = New;
  for (int i = 0; i < fb.rewardS.count(); ++i) {
    Text one = fb.rewardS[i];
    if (isPerson) {
      const int num = toInt(std::strtod(fb.rewardNum.get(i).c_str(), nullptr));
      if (num != 1) one = format("{0}个{1}", num, one);
    }
    if (fb.getType(i) == 1) one += "-" + fb.pd_fb_n;
    rewards.add(one);
  }
  if (fb.fb_target_pd) s += "\n目标：" + fb.fb_target_pd;
  if (!rewards.empty()) {
    s += "\n奖励：" + getUILabelString(UI_Fun::yellow, join(rewards, " ")) + " " +
         (isPerson  ? ""
          : fb.loop ? "(可循环)"
                    : "(不可循环)");
  }
  if (fb.ft_rate != 0) s += format("\n发挥战力：{0}%", std::max(10, fb.ft_rate));
  m_oLabel->setText(s);
}

void CharacterWin::showUpkeep() {
  const FuBenOne_D& fb = *m_oPostData.get<Ptr<FuBenOne_D>>();
  const auto coloured = [](const Text& name) {
    const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(name);
    return entry && entry->showColor ? UI_Fun::getUILabelStringByS(entry->showColor, name) : name;
  };
  Text s = "在该人物这个时间段需要一定的物品才可以保持自己的状态。\n\n该人物需" +
           format("{0}个{1} ", fb.ft_r_num, coloured(fb.ft_r_name)) +
           format("或 {0}个{1}", fb.ft_ly_r_num, coloured(fb.ft_ly_r_name));
  if (fb.ft_rate != 0) s += format("\n\n发挥战力：{0}%", std::max(10, fb.ft_rate));
  m_oLabel->setText(s);
}

void CharacterWin::showSubWindow() {
  const MC_ActionOne_D& step = *m_oPostData.get<Ptr<MC_ActionOne_D>>();
  if (step.input_type == "文本") {
    m_oInput->object()->setActive(true);
    m_oInput->SetLen(30);
    m_oInput->SetDefaultS("请输入接引码");
    m_oInput->SetValidation(CharacterWinInput::FileName);
  }
  if (step.speakText.empty()) return;
  m_oLabel->setText(step.speakText[0]);
  for (const Ref<Label>& one : {m_oLiChangL, m_oMoneyL, m_oFriendL}) one->setText("");
  setCount("");
}

void CharacterWin::SetCityS(const ExploreCityPosD_One& city) {
  setTitle(city.name);
  m_oTouXiangSp->setSprite(city.name);
  m_oFriendL->setText(format("坐标({0},{1})", city.pos.get(0), city.pos.get(1)));
  CharacterManage& all = *CharacterManage::GI();
  const auto coloured = [&](const Text& key, const Text& shown) {
    const Text colour = all.getSLColorByName(key);
    return colour ? format("[{0}]{1}[-]", colour, shown) : shown;
  };
  Text owners = "无";
  if (const List<Text> list = city.getApperatain()) {
    List<Text> names = New;
    for (const Text& one : list) {
      const Text name = cityOwnerName(one);
      names.add(coloured(Manage::isStory() ? name : cityOwnerID(one), name));
    }
    owners = join(names, " ");
  }
  const ExploreManage& map = *ExploreManage::GI();
  const ManageSave& saves = *ManageSave::GI();
  const Text key = map.getPosS(m_oCOD->m_vPos);
  const List<Text> defend = city.getDefend();
  if (defend) {
    const Text faction = ManageSave::playerFaction();
    const auto posted = ShiLiMa::getCityDic(saves.getSLD_ByName(faction));
    // Online the list is there only when it is known.
    const bool isKnown = !Manage::isStory() || saves.GetAppertain(key).has(faction);
    setCount(Text("驻防人数:") + (posted.has(key) ? posted[key].count()
                                  : isKnown       ? defend.count()
                                                  : 0));
  }
  const Ptr<ExploreOne_D> cell = map.getPosD_ByPos(m_oCOD->m_vPos);
  Text s = cell ? cell->description : Text("");
  if (m_oE_Type == CW_TypeEnum::驻守) {
    return m_oLabel->setText(
        s + "\n\n此地驻守有:" + getUILabelString(UI_Fun::magenta, join(defend, "，")) + "。" +
        companions({}));
  }
  s += "\n\n此地归属:" + owners + "\n防御阵法:" + getUILabelString(UI_Fun::cyan, "聚灵阵法") +
       "(1000)" +
       format("\n本地人口:{0}({1})  繁荣度:{2}", city.GetPopulation(), map.getPersonNum(key),
              city.GetProsperity());
  if (m_oE_Type == CW_TypeEnum::攻陷) {
    s += "\n\n你已占领了这里，接下来你决定怎么处理它？";
  } else if (city.slei && !city.slei->isEnd) {
    const Text until = TimeManage::getTimeS_ByIntNum(city.slei->m_uLastT - Manage::m_uSeverStartT +
                                                     G_Fun::getOneDaySec());
    s += "\n\n" + coloured(toText(city.slei->sl_id), city.slei->n + " ") + "免战截止时间:" + until;
  }
  m_oLabel->setText(s);
}

void CharacterWin::setRoleInfoZZ() {
  const auto reply = m_oPostData.get<Ptr<WS_ZZ_TuRangRC>>();
  const ZZ_C& plot = *reply->zz_c;
  const Text soil = plot.e == ZZ_E::浇水   ? "它周围土壤出现发白，板结等情况。"
                    : plot.e == ZZ_E::除虫 ? "它周围好像有奇怪的虫子飞来飞去。"
                    : plot.e == ZZ_E::施肥 ? "它好像叶色比较淡，生长较慢。"
                                           : "";
  const Text state = plot.now == 1   ? getUILabelString(UI_Fun::red, "枝叶凋零")
                     : plot.now == 2 ? Text("正常")
                     : plot.now == 3 ? getUILabelString(UI_Fun::yellow, "生机勃勃")
                                     : Text("");
  const int grown = reply->nowT - plot.startT;
  const Text growth = grown >= int64_t(3) * plot.part_t ? Text("它已经成熟。")
                      : plot.isJQ                       ? "已生长" + toText(grown) + "天。"
                                  : format("已生长{0:N1}个小时。", grown / 3600.0);
  const Ptr<explainsData> plant =
      ME::ManageExplains::GI()->getExplainByName(plot.n.replace("种子", ""));
  m_oLabel->setText("这里种植着" + plot.n + "，" + (plant ? plant->explain : Text("")) + "\n\n" +
                    soil + "\n\n它看起来:" + state + "，" + growth + "\n\n接下来你要怎么做呢？");
}
