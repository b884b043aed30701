// What the server costs: its start, one large request, 200 players, and doing nothing.
#include <SQLiteCpp/Database.h>
#include <SQLiteCpp/Statement.h>
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "base/log.h"
#include "base/platform.h"
#include "core/cell_key.h"
#include "core/json.h"
#include "core/random.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "faction/rules/abode_tables.h"
#include "net/protocol/auction_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/abode/abode_state.h"
#include "server/accounts/entry.h"
#include "server/frame/connection.h"
#include "server/frame/start_up.h"
#include "server/frame/transaction.h"
#include "server/goods/auction.h"
#include "server/other_world/room_store.h"
#include "tests/server/remote.h"
#include "world/rules/manage_explore_data.h"

using namespace server;
using Clock = std::chrono::steady_clock;

namespace {

Text emptyFolder() {
  setLogLevel(LogLevel::Error);
  const std::string folder = std::filesystem::temp_directory_path() / "lumvael-server-bench";
  std::filesystem::remove_all(folder);
  platform::setDataFolder(folder);
  return folder;
}

double secondsSince(Clock::time_point begin) {
  return std::chrono::duration<double>(Clock::now() - begin).count();
}

// From the launch of a new world until it listens.
void ServerStart(benchmark::State& state) {
  for (auto _ : state) {
    const Text folder = emptyFolder();
    const auto begin = Clock::now();
    const ServerProcess server(folder, ServerProcess::UnderTest);
    state.SetIterationTime(secondsSince(begin));
  }
}

// From the tap on "联机世界" to the login panel, as the difference of two scripts on real time; at
// most 500 ms.
void TapToLoginPanel(benchmark::State& state) {
  auto secondsToPlay = [&](const char* lines) {
    const Text folder = emptyFolder();
    std::ofstream(folder.str() + "/bench.play") << "realtime\ntap 联机世界\nwait 1\n" << lines;
    const auto begin = Clock::now();
    ChildProcess game(ChildProcess::besideThisProgram("../lumvael"),
                      {"--run", folder + "/bench.play", "--data", folder + "/game"});
    if (game.finish(60) != 0) state.SkipWithError("the script has failed");
    return secondsSince(begin);
  };
  for (auto _ : state) {
    const double without = secondsToPlay("");
    state.SetIterationTime(secondsToPlay("tap 继续\nsee 登录历史\n") - without);
  }
}

constexpr Message<NoBody, NoBody> kGiveOne{.id = WS_Enum(999999), .isListed = false};
const Feature kBench("bench", [] { on(kGiveOne, [](Call& c) { c.give("灵石", 1); }); });

struct PackingClient : Connection {
  PackingClient() : Connection(Port::Region, "127.0.0.1") {}
  void send(const List<Text>& envelopes) override {
    benchmark::DoNotOptimize(frames::packServerBatch(envelopes, "key"));
    lastEnvelope = envelopes[envelopes.count() - 1];
  }
  void disconnect() override {}
  Text lastEnvelope;
};

// Opens a world with one player who has 300 kinds of goods and 300 arts.
int makeRichPlayer() {
  const Text folder = emptyFolder();
  startRules();
  CipherKeys::random()->deploy();
  openWorld({.database = folder + "/world.sqlite", .time = double(std::time(nullptr))});
  const Ptr<SaveData> save = newAncestor("富人");
  M_PData& rich = *save->m_oPlayer;
  for (const auto& [name, entry] : ME::ManageExplains::GI()->oExplainsDataList->name_data) {
    if (rich.getBagNum() < 300 && entry->type != "道具") rich.addGoods4Bag(name, 99);
  }
  const auto arts = ManageWuGong::GI()->getAllDicByID().values();
  for (int i = 0; i < 300; ++i) {
    const Ptr<PDWuGongData> art = New;
    art->lsName = arts[i % arts.count()]->m_sName;
    art->lsLV = 5;
    art->exp = i;
    rich.m_dicPD_BagWG.need("武技").add(art);
  }
  int id = 0;
  transact([&] {
    Account account = Account::createResident("富人");
    account.createSave(SaveDataE::YueKa_FS, *save, kUpperWorld);
    id = account.id();
  });
  return id;
}

// At most 5 ms of processor time.
void RequestOnALargeSave(benchmark::State& state) {
  {
    PackingClient client;
    client.state = {.account = makeRichPlayer(), .save = SaveDataE::YueKa_FS};
    client.admit();
    WS_Msg request;
    request.eTag = kGiveOne.id;
    for (auto _ : state) client.handle(request);
  }
  closeWorld();
}

// A server that was down for a week catches up with a room whose twelve seats are taken: the
// residents' attacks, the yield, the guests, and the room's end.
void CatchUpAWeekOfAFullRoom(benchmark::State& state) {
  for (auto _ : state) {
    makeRichPlayer();
    transact([] {
      const int room = rooms::openRoom(4).id;
      for (int i = 0; i < 6; ++i) {
        Account player(sqlNumber("INSERT INTO accounts (nick, created) VALUES (?, 0) RETURNING id",
                                 "玩家" + toText(i)));
        rooms::join(player, room, i % 2 ? rooms::kEvil : rooms::kRighteous,
                    *rooms::drawCandidate());
      }
    });
    const auto begin = Clock::now();
    runJobsUntil(exactNow() + 7 * kDay);
    state.SetIterationTime(secondsSince(begin));
    transact([&] {
      state.counters["places_held"] =
          sqlNumber("SELECT COUNT(*) FROM strongholds WHERE holder != 0");
    });
    closeWorld();
  }
}

// Entering 入世行走: the request, which draws three maps, and the client's reading of the reply up
// to the first map's places, persons and nodes.
void EnterTheDailyWalk(benchmark::State& state) {
  {
    PackingClient client;
    client.state = {.account = makeRichPlayer(), .save = SaveDataE::YueKa_FS};
    client.admit();
    WS_Msg enter, leave;
    enter.eTag = kFreeFB_Enter.id;
    enter.data = R"({"fb_id":"70"})";
    leave.eTag = kFreeFB_Left.id;
    leave.data = "{}";
    for (auto _ : state) {
      runJobsUntil(exactNow() + 24 * kHour);  // it admits once a day
      transact([&] { Seat(client.state.account).player().setXDL(60); });
      const auto begin = Clock::now();
      client.handle(enter);
      const auto answer = G_Fun::getObFromJosn<WS_Msg>(client.lastEnvelope);
      const auto maps = frames::readBody<WS_FreeFB_EnterRC>(answer->data)->gen_dic_map;
      if (maps.empty()) return state.SkipWithError("the walk was refused");
      transact([&] {
        Seat seat(client.state.account);
        seat.map();
        ManageExploreData::loadPlaceData(CellKey::getChapterS("config_place_pos", 100, 70));
        state.SetIterationTime(secondsSince(begin));
      });
      client.handle(leave);
    }
  }
  closeWorld();
}

// Every building at its last level and staffed, all research, twenty subordinates, disciples in
// training and a fed array.
void FullAbodeAfterNinetyDays(benchmark::State& state) {
  const int id = makeRichPlayer();
  for (auto _ : state) {
    state.PauseTiming();
    transact([&] {
      Seat seat(id);
      abode::Abode& full = abode::abodeOf(seat);
      for (const auto& [cell, building] : full.res->dic_building) building->lv = 10;
      for (const auto& kind : GenerateMap::GI().getFeiPeiList())
        full.res->dic_pop.set(kind->tag, 200);
      full.res->dic_pop.set("农田", 600);
      full.res->dic_res.set("人口", 1600);
      for (const auto& [name, row] : SLM_Research::GI().m_oData->name_data) {
        full.res->dic_research.set(name, row->need_v.count());
      }
      full.array->now_ls = 1e7;
      full.legion = New;
      for (int i = 0; i < 10; ++i) full.legion->AddGroup(300 * i, 50);
      for (int i = 0; i < 20; ++i) {
        const Ptr<PD_SD> person = New;
        person->n = Text("下属") + i;
        abode::addPerson(seat, person);
      }
    });
    runJobsUntil(exactNow() + 90 * kDay);
    state.ResumeTiming();
    transact([&] {
      Seat seat(id);
      abode::abodeOf(seat);
    });
  }
  closeWorld();
}

// The two requests that open the auction: the counts, and the first lots of a category.
void OpenAuctionOfTenThousandLots(benchmark::State& state) {
  {
    PackingClient client;
    client.state = {.account = makeRichPlayer(), .save = SaveDataE::YueKa_FS};
    client.admit();
    transact([&] {
      for (int i = 0; i < 10000; ++i) {
        auction::Lot lot;
        lot.seller = client.state.account;
        lot.goods = GoodsInfoData::sample(i % 2 == 0 ? "铜矿" : "淬体丹");
        lot.goods->num = 1;
        lot.startPrice = 1 + i;
        lot.opened = now() - i;
        auction::open(lot);
      }
    });
    WS_Msg counts, lots;
    counts.eTag = kFreePM_BaseType.id;
    counts.data = "{}";
    lots.eTag = kFreePM_GID_Type.id;
    lots.data = R"({"type":"其他"})";
    for (auto _ : state) {
      client.handle(counts);
      client.handle(lots);
    }
  }
  closeWorld();
}

// The last page of the power ranking, with the player's own place.
void PowerRankingOfTenThousandAccounts(benchmark::State& state) {
  {
    PackingClient client;
    client.state = {.account = makeRichPlayer(), .save = SaveDataE::YueKa_FS};
    client.admit();
    transact([&] {
      for (int i = 0; i < 10000; ++i) {
        const int id = Account::createResident(Text("路人") + i).id();
        sql("INSERT INTO standings VALUES (?, ?, 0, 0, 0)", id, chance::next(1, 1000000));
      }
      sql("REPLACE INTO standings VALUES (?, 1, 0, 0, 0)", client.state.account);
    });
    WS_Msg page;
    page.eTag = kFreeRK_FT_List.id;
    page.data = R"({"page":9999,"needMy":true})";
    for (auto _ : state) client.handle(page);
  }
  closeWorld();
}

// The same bytes, written by SQLite alone.
void BareCommitOfALargeSave(benchmark::State& state) {
  const int id = makeRichPlayer();
  std::string json = sqlRow("SELECT json FROM saves WHERE account = ?", id)->text(0).str();
  closeWorld();
  SQLite::Database file(platform::dataFolder().str() + "/world.sqlite", SQLite::OPEN_READWRITE);
  file.exec("PRAGMA locking_mode = EXCLUSIVE; PRAGMA synchronous = NORMAL");
  SQLite::Statement update(file, "UPDATE saves SET json = ? WHERE account = ?");
  for (auto _ : state) {
    json.back() ^= 1;
    update.bindNoCopy(1, json);
    update.bind(2, id);
    update.exec();
    update.reset();
  }
  state.counters["bytes"] = double(json.size());
}

// A number from /proc: the one that follows `label` in a file of the process.
double procNumber(const ChildProcess& process, const char* file, const std::string& label) {
  std::ifstream in("/proc/" + std::to_string(process.id()) + "/" + file);
  for (std::string word; !label.empty() && in >> word && word != label;) {
  }
  double number = 0;
  in >> number;
  return number;
}

// Each sends one request a second that changes his save. 99 in 100 are answered within 50 ms, in
// under 150 MB. Afterwards they stay connected and send nothing.
void TwoHundredPlayers(benchmark::State& state) {
  constexpr int kPlayers = 200, kSeconds = 10, kIdleSeconds = 5;
  ServerProcess server(emptyFolder(), ServerProcess::ByHand);
  std::deque<RemoteClient> players;
  for (int i = 0; i < kPlayers; ++i) players.emplace_back(server).enter("玩家" + toText(i));
  std::vector<double> waits(kPlayers * kSeconds);
  for (auto _ : state) {
    const auto begin = Clock::now();
    std::vector<std::jthread> threads;
    for (int i = 0; i < kPlayers; ++i) {
      threads.emplace_back([&, i, offset = chance::next(0, 1000)] {
        for (int second = 0; second < kSeconds; ++second) {
          std::this_thread::sleep_until(begin + std::chrono::milliseconds(second * 1000 + offset));
          const auto sent = Clock::now();
          if (!players[i].ask(kFreeXL4XDL, R"({"num":1,"type":"内功"})")->isSuc) std::abort();
          waits[i * kSeconds + second] = secondsSince(sent) * 1000;
        }
      });
    }
  }
  std::sort(waits.begin(), waits.end());
  state.counters["median_ms"] = waits[waits.size() / 2];
  state.counters["p99_ms"] = waits[waits.size() * 99 / 100];
  state.counters["peak_MB"] = procNumber(server.process, "status", "VmHWM:") / 1024;
  const double busyNanoseconds = procNumber(server.process, "schedstat", "");
  ::sleep(kIdleSeconds);
  state.counters["idle_ms_per_s"] =
      (procNumber(server.process, "schedstat", "") - busyNanoseconds) / 1e6 / kIdleSeconds;
}

}  // namespace

BENCHMARK(ServerStart)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(TapToLoginPanel)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(RequestOnALargeSave)->Unit(benchmark::kMillisecond);
BENCHMARK(EnterTheDailyWalk)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK(FullAbodeAfterNinetyDays)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(CatchUpAWeekOfAFullRoom)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenAuctionOfTenThousandLots)->Unit(benchmark::kMillisecond);
BENCHMARK(PowerRankingOfTenThousandAccounts)->Unit(benchmark::kMillisecond);
BENCHMARK(BareCommitOfALargeSave)->Unit(benchmark::kMillisecond);
BENCHMARK(TwoHundredPlayers)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);
