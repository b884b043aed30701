#include "story/story_windows.h"

#include "activities/qi_yu_win.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_ui_ma.h"
#include "story/game_end_win.h"
#include "ui/confirm_win.h"
#include "ui/windows.h"

namespace {

// A page in place of the map. It hides only after the page stands there, and after whatever led
// here has shown the map again.
void showStoryPage(const Text& text, std::function<void()> goOn, bool isSkip = true) {
  openWindow<ContinuePlot>({.file = "ui/story_panel"}, [&](ContinuePlot& page) {
    page.SetD(text, std::move(goOn), isSkip);
    page.delay(0.01f, [] { Manage::GI()->HideExploreWin(); });
  });
}

void backToMap() { Manage::GI()->showExploreWin(); }

const char* const kSecondOpening =
    "秦天战胜凌霸后，青竹堂空了。三十四个人没有地方去，坐在他家门口。谁也没说不行，他们就当他答应了。"
    "为了护住这一屋子人，秦天把帮又立了起来。新帮规只有一条：先吃饭。\n\n"
    "夜里，妹妹睡着了。秦天坐在门槛上，想起很久以前的另一扇门。门里的人，如今在哪儿？砸门的人，"
    "又在哪儿？世虞城那边，亮着一盏灯。";

const char* const kThirdOpening =
    "秦天每天夜里都做同一个梦，一直做到了第三年八月。\n\n"
    "梦里有一扇门，门后有人说话。一个像父亲，一个像母亲。声音他认得，说的什么，他听不清。\n\n"
    "他伸手去推。门后忽然静了。然后两个声音一起说：\n\n“别进来。”\n\n"
    "秦天醒了，一身冷汗，两只手还朝前伸着。外面没有风。";

const char* const kHeldGate =
    "守住了。守门的是{0}，还有一根门闩。\n\n"
    "灰袍的那位走在最后。他回过头来，拿右手摸了摸门框，像在找什么记号，没有找着。"
    "带刀的姑娘站在三步外，等着他。\n\n"
    "三十四个人蹲在门洞里喝粥。妹妹数了三遍，一个没少。\n\n那天夜里，门后的人睡得很好。";

const char* const kThirdEnding =
    "崖的那一边，亮着一盏灯。\n\n秦天量了量，九丈。他这辈子最远跳过三丈，那回是为了一只鸡。\n\n"
    "他退了十步，想了想，又退了十步。\n\n妹妹在后面喊：“哥，你鞋带——”\n\n他已经跳了。\n\n"
    "欲知后事如何，且听下回分解。\n\n（游戏并没有结束。没有修过真的人，请不要学他。）";

// The next instalment, which the page before it promises.
const char* const kBeyondTheCliff =
    "这就是下回。\n\n"
    "他没有掉下去。门缝里伸出两只手，一人松了一只。一只有六个茧，一只很烫。\n\n"
    "他把肩膀顶上去。“出来吧，”他说，“我顶着。”\n\n"
    "出来两个人，头发都白了。爹接过门闩，哼着歌，跑着调，往下一落。\n\n"
    "响了一声。那盏灯喘了十二年，这才喘匀。\n\n"
    "娘蹲下去给他系鞋带，系了一只。“还有一根呢？”\n\n他往对面指。";

const char* const kHerName =
    "崖边站着个小小的人，红衣裳，三截三个颜色，把那根鞋带举得高高的。\n\n"
    "“我怕黑。”娘看着她说，“生她那夜，灯油点完了。她一睁眼，我就不怕了。”\n\n"
    "门闩上了，可以叫了。娘拢起两只手，还是从前哄她睡觉的那个调子，三个音，最后一个往上挑：\n\n"
    "“秦——灯——笼！”\n\n"
    "坐在崖边的那位，抬头看了看那盏灯。他朝着它，叫了十二年别的。\n\n"
    "妹妹数了一遍。两个字。\n\n“哎。”她说。";

void startSecondChapter() {
  backToMap();
  TimeManage::GI().DayEnd();
  ManageSave::GI()->Save(true, {}, ManageSave::getJuQingSaveName(0));
}

void startThirdChapter() {
  const Ptr<TimeData> date = TimeManage::getThiredTD();
  TimeManage::GI().SetTime(date->m_uY, date->m_uM, date->m_uD);
  backToMap();
  TimeManage::GI().DayEnd();
  ManageSave::GI()->Save(true, {}, ManageSave::getJuQingSaveName(1));
}

const char* const kOrigin =
    "天地还没有分开的时候，挤得很。有人伸了个懒腰，就分成了三界：上界住仙，下界住人，中间空着，"
    "叫作虚空。\n\n"
    "空着的地方，总有人想占。来的那个没有名字，古书写到他的那一页，都是白的。三界合力把他压在虚空底下，"
    "锁了九道锁。\n\n"
    "三千年过去了。守锁的人昨天数了一遍，九道都在。他不放心，又数了一遍。\n\n有一道是草绳。";

const bool thirdEndKnown =
    addScriptOpener("ShowThirdEndWin", [](const List<Text>&) { ShowThirdEndWin(); });

}  // namespace

void ShowContinueWin(const Text& s) { showStoryPage(s, &backToMap, false); }

void ShowSecondOpening() { showStoryPage(kSecondOpening, &startSecondChapter); }

void Show3StartWin(const Text& type) {
  const Text how = type == "Atk" ? "占领世虞城之后，"
                                 : "罗家进攻失败后，感觉无力抵抗秦天的步伐离开了世虞城，但是";
  showStoryPage(how + kThirdOpening, &startThirdChapter);
}

void ShowHeldGateWin() {
  List<Text> keepers = {Manage::m_sNickName};
  for (const auto& member : player().getAryDW()) keepers.add(member->n);
  showStoryPage(format(kHeldGate, join(keepers, "、")), [] { Show3StartWin("Def"); });
}

void ShowThirdEndWin() {
  const auto end = [] { ShowGameEndWin(false, "第三章结束"); };
  const auto name = [end] { showStoryPage(kHerName, end); };
  showStoryPage(kThirdEnding, [name] { showStoryPage(kBeyondTheCliff, name); });
}

void ShowYXJM_Win(const Text& name) {
  const Text text = "经过一番战斗，你赶跑了那伙贼人，才知道女子名叫" + name +
                    "，她在这里无依无靠，最终她跟随你回到修道之处，和你住在了一起。";
  XiuLianUI_Ma::Close();
  if (Ref<QiYu_Win> adventures = QiYu_Win::GI()) adventures->Hide();
  showStoryPage(text, [name] {
    if (Ref<QiYu_Win> adventures = QiYu_Win::GI()) adventures->Remove();
    showToast(name + "加入了你的家庭");
    showToast("她在大厅下方住宅中过着平凡的日子。");
    backToMap();
  });
}

void ShowFreeStartWin() { showStoryPage(kOrigin, &backToMap); }

void ShowFree31EndWin() {
  const Text& hero = Manage::m_sNickName;
  const Text text = "林巧儿相依为命的家人已经不在了，为了报救命之恩，而且她对" + hero +
                    "一见钟情。\n\n三天后，她嫁给了" + hero +
                    "。全帮的人都来喝喜酒，喝完不肯走，都问什么时候能抱上小帮主。";
  showStoryPage(text, &backToMap);
}

void ShowFreeFeiShengWin(const Text& sd) {
  const Text text = "经过一番努力，" + Manage::m_sNickName +
                    "终于突破了自己的界限，飞升到了上界。\n\n大鹏一日同风起，\n扶摇直上九万里。\n\n"
                    "上界的天更高，上界的人也更会飞。路还长，莫停。";
  showStoryPage(text, [sd] {
    Manage::GI()->WS_GetFreeSaveDataFun4_FS(sd, nullptr, true, false);
    backToMap();
  });
}
