// The stored sects and their members.
#include <algorithm>

#include "base/number.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/zm_skill_ma.h"
#include "server/battle/versus.h"
#include "server/sects/sect_store.h"

namespace server::sects {
namespace {

Sect sectOfRow(const Row& row) {
  return {.id = row.integer(0),
          .name = row.text(1),
          .level = row.integer(2),
          .stones = row.integer(3),
          .energy = row.integer(4),
          .development = row.integer(5),
          .study = row.text(6),
          .leastPower = row.integer(7),
          .errandsToday = row.integer(8)};
}

Member memberOfRow(const Row& row) {
  return {.account = row.integer(1),
          .sect = row.integer(2),
          .post = row.text(3),
          .contribution = row.integer(4),
          .contributionEver = row.integer(5),
          .lastSeen = row.integer(6)};
}

void noteMemberSeen(Account& account) {
  sql("UPDATE sect_members SET last_seen = ? WHERE account = ?", now(), account.id());
}

const Feature kSects("sects", [] {
  schema("sects",
         {"CREATE TABLE sects (id INTEGER PRIMARY KEY AUTOINCREMENT, "
          "name TEXT NOT NULL UNIQUE COLLATE NOCASE, level INTEGER, stones INTEGER, "
          "energy INTEGER, development INTEGER, study TEXT, least_power INTEGER, errands INTEGER)",
          "CREATE TABLE sect_members (joined INTEGER PRIMARY KEY, account INTEGER NOT NULL UNIQUE, "
          "sect INTEGER NOT NULL, post TEXT, contribution INTEGER, contribution_ever INTEGER, "
          "last_seen INTEGER)",
          "CREATE INDEX sect_members_by_sect ON sect_members (sect)",
          "CREATE TABLE sect_skills (sect INTEGER, name TEXT, level INTEGER, progress INTEGER, "
          "PRIMARY KEY (sect, name))",
          "CREATE TABLE sect_bans (sect INTEGER, account INTEGER, until INTEGER, "
          "PRIMARY KEY (sect, account))"});
  hooks::afterVerify.add(noteMemberSeen);
  hooks::afterLeave.add(noteMemberSeen);
});

}  // namespace

const SectNumbers& sectNumbers() { return numbers<SectNumbers>("sects"); }

std::optional<Sect> find(int id) {
  const std::optional<Row> row = sqlRow("SELECT * FROM sects WHERE id = ?", id);
  return row ? std::optional(sectOfRow(*row)) : std::nullopt;
}

Sect needSect(int id) {
  const std::optional<Sect> sect = find(id);
  if (!sect) refuse("没有这个宗门。");
  return *sect;
}

std::vector<Sect> allSects() {
  std::vector<Sect> all;
  for (const Row& row : sql("SELECT * FROM sects ORDER BY id")) all.push_back(sectOfRow(row));
  return all;
}

void store(const Sect& sect) {
  sql("UPDATE sects SET level = ?, stones = ?, energy = ?, development = ?, study = ?, "
      "least_power = ?, errands = ? WHERE id = ?",
      sect.level, sect.stones, sect.energy, sect.development, sect.study, sect.leastPower,
      sect.errandsToday, sect.id);
}

std::optional<Member> membership(const Account& account) {
  const auto row = sqlRow("SELECT * FROM sect_members WHERE account = ?", account.id());
  return row ? std::optional(memberOfRow(*row)) : std::nullopt;
}

int sectOf(const Account& account) {
  return sqlNumber("SELECT sect FROM sect_members WHERE account = ?", account.id());
}

std::vector<Member> members(int sect) {
  std::vector<Member> all;
  for (const Row& row : sql("SELECT * FROM sect_members WHERE sect = ? ORDER BY joined", sect)) {
    all.push_back(memberOfRow(row));
  }
  return all;
}

void store(const Member& member) {
  sql("UPDATE sect_members SET post = ?, contribution = ?, contribution_ever = ? WHERE account = ?",
      member.post, member.contribution, member.contributionEver, member.account);
}

int powerOf(const Member& member) { return versus::standingOf(member.account).power; }

int powerOf(int sect) {
  double sum = 0;
  for (const Member& member : members(sect)) sum += powerOf(member);
  return toInt(sum);
}

std::vector<Ranked> ranking() {
  std::vector<Ranked> all;
  for (const Sect& sect : allSects()) {
    all.push_back({sect.id, sect.name, powerOf(sect.id),
                   sqlNumber("SELECT count(*) FROM sect_skills WHERE sect = ?", sect.id)});
  }
  std::ranges::stable_sort(all, std::greater(), &Ranked::power);
  return all;
}

bool actsInSect(Seat& seat) { return seat.kind() == SaveDataE::YueKa_FS && sectOf(seat) != 0; }

void needAncestorForSect(Seat& seat) {
  if (seat.kind() != SaveDataE::YueKa_FS) refuse("宗门的事，要由先祖亲自去办。");
}

Member needMember(Seat& seat) {
  needAncestorForSect(seat);
  const std::optional<Member> member = membership(seat);
  if (!member) refuse("你还没有加入宗门。");
  return *member;
}

Member needInCharge(Seat& seat) {
  const Member member = needMember(seat);
  if (!member.isInCharge()) refuse("只有宗主和副宗主可以这么做。");
  return member;
}

Sect found(const Text& name, const Account& leader, int id) {
  Sect sect;
  sect.id =
      sqlNumber("INSERT INTO sects (id, name) VALUES (nullif(?, 0), ?) RETURNING id", id, name);
  sect.name = name;
  sect.stones = sectNumbers().firstStones;
  sect.energy = sectNumbers().firstEnergy;
  store(sect);
  admit(sect.id, leader, sectPosts::kLeader);
  return sect;
}

void admit(int sect, const Account& account, const Text& post) {
  sql("INSERT INTO sect_members (account, sect, post, last_seen) VALUES (?, ?, ?, ?)", account.id(),
      sect, post, account.isResident() ? 0 : now());
}

Text objectionToJoining(const Sect& sect, Seat& seat) {
  if (sectOf(seat) != 0) return "你已经有宗门了。";
  const int until =
      sqlNumber("SELECT until FROM sect_bans WHERE sect = ? AND account = ?", sect.id, seat.id());
  if (until > now())
    return format("还要过{0}天才能再次加入该宗门。", (until - now() - 1) / kDay + 1);
  if (const int power = seat.player().getSumFT(true); power <= sect.leastPower) {
    return format("主角战力高于{0}才能加入，你现在是{1}。", sect.leastPower, power);
  }
  const int count = sqlNumber("SELECT count(*) FROM sect_members WHERE sect = ?", sect.id);
  return count < sect.level * kSectMembersPerLevel ? Text() : Text("该宗门人数已满。");
}

void addStones(Sect& sect, double stones) { sect.stones = toInt(sect.stones + stones); }

void addContribution(Member& member, double contribution) {
  member.contribution = toInt(member.contribution + contribution);
  member.contributionEver = toInt(member.contributionEver + contribution);
}

void addErrands(Sect& sect, int count) {
  const SectNumbers& n = sectNumbers();
  addStones(sect, count * n.errandStones);
  sect.energy = std::min(sect.energy + count * n.errandEnergy, mostEnergy(sect));
  sect.development = toInt(double(sect.development) + count * n.errandDevelopment);
  sect.errandsToday += count;
}

Enlargement priceOfEnlarging(const Sect& sect) {
  const SectNumbers& n = sectNumbers();
  return {sect.level * n.enlargingStones, sect.level * n.enlargingDevelopment};
}

Text tryToEnlarge(Sect& sect) {
  const Enlargement price = priceOfEnlarging(sect);
  if (sect.level >= sectNumbers().highestLevel) return "宗门已经是最高等级。";
  if (sect.stones < price.stones) return "宗门灵石不足。";
  if (sect.development < price.development) return "宗门发展度不足。";
  sect.stones -= price.stones;
  sect.development -= price.development;
  ++sect.level;
  return {};
}

Dic<Text, Ptr<ZM_SkillC>> skillsOf(int sect) {
  Dic<Text, Ptr<ZM_SkillC>> skills = New;
  for (const Row& row :
       sql("SELECT name, level, progress FROM sect_skills WHERE sect = ? ORDER BY rowid", sect)) {
    const Ptr<ZM_SkillC> skill = New;
    skill->name = row.text(0);
    skill->lv = row.integer(1);
    skill->propress = row.integer(2);
    skills.set(skill->name, skill);
  }
  return skills;
}

void storeSkill(int sect, const ZM_SkillC& skill) {
  sql("INSERT INTO sect_skills (sect, name, level, progress) VALUES (?, ?, ?, ?) ON CONFLICT "
      "(sect, name) DO UPDATE SET level = excluded.level, progress = excluded.progress",
      sect, skill.name, skill.lv, skill.propress);
}

void learnSkill(Sect& sect, const ZM_SkillOneD& row) {
  const sectLessons::Price price = sectLessons::priceForSect(row);
  if (sect.stones < price.stones) refuse("宗门灵石不足。");
  if (sect.energy < price.energy) refuse("宗门灵气值不足。");
  sect.stones -= price.stones;
  sect.energy -= price.energy;
  ZM_SkillC skill;
  skill.name = row.name;
  skill.lv = 1;
  storeSkill(sect.id, skill);
}

}  // namespace server::sects
