#include "net/protocol/frames.h"

#include <gtest/gtest.h>

#include "core/cheat_fun.h"
#include "core/cipher.h"
#include "core/deployment.h"
#include "core/json.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/room_messages.h"
#include "net/protocol/trial_messages.h"
#include "net/protocol/world_sect_messages.h"

namespace {

struct Frames : testing::Test {
  Frames() { setDeployment("cipher_iv", "0123456789abcdef"); }
  ~Frames() override { setDeployment("cipher_iv", vectorBefore); }

  // A server's frame around a container with these claims.
  Text container(uint32_t length, uint32_t stored, const std::string& payload) const {
    std::string bytes;
    for (uint32_t claim : {length, stored}) {
      for (int i = 0; i < 4; ++i) bytes += char(claim >> 8 * i);
    }
    return CheatFun::AES_Encrypt(cipher::base64(bytes + payload), key);
  }
  Text requestFrame(WS_Enum id, int tag, const Text& body) const {
    return frames::packClientFrame(frames::envelope(id, tag, body), key);
  }
  Text batchFrame(const List<Text>& items) const {
    WS_MultipleMsgC batch;
    batch.list = items;
    return requestFrame(WS_Enum::WS_MultipleMsg4C, 9, frames::body(batch));
  }

  const Text vectorBefore = deployment("cipher_iv");
  const Text key = "abc";
};

TEST_F(Frames, WriteEnvelopesAndRecordsAsPeersExpect) {
  WS_FreeSL_GetCityAddC income;
  income.IsC = true;
  EXPECT_EQ(frames::envelope(kFreeSL_GetCityAdd.id, 7, frames::body(income)),
            R"({"tag":7,"data":"{\"IsC\":true}","eTag":600})");
  EXPECT_EQ(frames::envelope(WS_Enum::Error, 0, frames::body(NoBody())),
            R"({"tag":0,"data":"\"\"","eTag":0})");

  WS_FreeFB_SaoDangC sweep;
  sweep.s_e = SaveDataE::YueKa_Son;
  EXPECT_EQ(frames::body(sweep), R"({"sd_times":1,"s_e":0})");
  EXPECT_EQ(frames::body(WS_F_PDFB_PassRoundC()), "{}");
  EXPECT_EQ(frames::body(WS_CreateRoleSaveData4FreeC()),
            R"({"ChooseGoodsDic":{},"ChooseSonList":[]})");
}

TEST_F(Frames, KeepWhatARecordMustHandBack) {
  const struct {
    const RecordType& type;
    const char* json;
  } cases[] = {
      {WS_Login4VerifyC::typeInfo(), R"({"id":3,"key":"k","go":{"a":[1,"二",null]}})"},
      {DB_ZM_NPC_FriendD::typeInfo(), R"({"n":"长老","friend":40})"},
      {DB_YJ_CreateRole::typeInfo(), R"({"list_pd_sd":[],"times":2})"},
      {WS_FreeSL_GetScoreRC::typeInfo(), R"({"isSuc":true,"dic":{"12":{"score":5}}})"},
  };
  for (const auto& c : cases) EXPECT_EQ(frames::body(*frames::readBody(c.json, c.type)), c.json);
  EXPECT_EQ(frames::readBody<DB_YJ_CreateRole>("{}")->times, 1);
  EXPECT_EQ(frames::readBody<DB_YJ_CreateRole>(R"({"times":0})")->times, 0);
  EXPECT_EQ(frames::body(DB_YJ_CreateRole()), R"({"list_pd_sd":[],"times":1})");
  for (const char* empty : {"", "\"\"", "null"}) {
    EXPECT_EQ(frames::readBody<WS_FreeFB_SaoDangC>(empty)->sd_times, 1) << empty;
  }
}

TEST_F(Frames, CarryRequestsAloneAndInABatch) {
  const Text first = requestFrame(kPing.id, 1, "\"\""),
             second = requestFrame(kRegister.id, 2, "{\"nickName\":\"甲\"}");
  EXPECT_EQ(frames::unpackClientFrame(first, key).at(0)->eTag, kPing.id);
  const auto batch = frames::unpackClientFrame(batchFrame({first, second}), key);
  ASSERT_EQ(batch.size(), 2u);
  EXPECT_EQ(batch[1]->tag, 2);
  EXPECT_EQ(frames::readBody<WS_RegisterC>(batch[1]->data)->nickName, "甲");

  List<Text> tooMany = New;
  for (int i = 0; i <= frames::kMaxClientBatch; ++i) tooMany.add(first);
  const Text refused[] = {"",
                          "no Base64!",
                          frames::packClientFrame("null", key),
                          frames::packClientFrame("{", key),
                          frames::packClientFrame("{}", "another key"),
                          batchFrame({first, "x"}),
                          batchFrame({batchFrame({first})}),
                          batchFrame(tooMany),
                          requestFrame(kPing.id, 1, std::string(frames::kMaxClientFrame, 'x'))};
  for (const Text& frame : refused) {
    EXPECT_THROW(frames::unpackClientFrame(frame, key), GameError) << frame.str().substr(0, 40);
  }
}

TEST_F(Frames, CompressRepliesOnlyWhenThatHelps) {
  const Text repetitive = std::string(50000, 'a');
  for (const Text& text : {Text(""), Text("短"), repetitive}) {
    EXPECT_EQ(frames::unpackServerFrame(frames::packServerFrame(text, key), key), text);
  }
  EXPECT_LT(frames::packServerFrame(repetitive, key).str().size(), 1000u);
  EXPECT_EQ(frames::unpackServerFrame(container(3, 3, "abc and more"), key), "abc");
}

TEST_F(Frames, RefuseContainersThatClaimTooMuch) {
  const Text refused[] = {
      "no Base64!",
      CheatFun::AES_Encrypt(cipher::base64("short"), key),
      container(4, 3, "abc"),           // no LZ4 block
      container(9, 9, "abc"),           // more than there is
      container(0xFFFFFFFF, 3, "abc"),  // more than a block can hold
      frames::packServerFrame(std::string(frames::kMaxServerFrame + 1, 'a'), key),
  };
  for (const Text& frame : refused) EXPECT_THROW(frames::unpackServerFrame(frame, key), GameError);
}

TEST(Messages, AreDeclaredForEveryIdButTheReservedOnes) {
  const List<Text> inBatches = {"WS_MultipleMsg4S", "WS_MultipleMsg4C"};
  const List<Text> overHttp = {"WS_Login4UserName", "WS_Login4HaveUID"};
  const List<Text> reserved = split(
      "Error WS_Login4NickName WS_SucResult WS_DayEnd WS_DayNormalRank WS_GetSaveData "
      "WS_ResetSaveData WS_HaoPing WS_FreeChangeCity4Other WS_FreeSL_GetInfo WS_FreeSL_GetOneInfo "
      "WS_FreeFS_TiYan WS_Buy4XY WS_UI_FengXiang WS_UI_YaoQing WS_MI_GetShouCang "
      "WS_ReportError4Game",
      " ");
  for (const auto& [id, name] : enumNames(WS_Enum()).members) {
    const bool isMessage = !inBatches.has(name) && !overHttp.has(name) && !reserved.has(name);
    EXPECT_EQ(findMessage(WS_Enum(id)) != nullptr, isMessage) << name.str();
  }
}

}  // namespace
