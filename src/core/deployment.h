#pragma once
#include "base/text.h"

// One value of the deployment configuration: server addresses, keys and ids that belong to one
// publisher of the game, not to the code. It stands in assets/deployment.json, a map of texts;
// an environment variable LUMVAEL_<KEY> in capitals comes first. Empty when it isn't set.
//   server, dev_server               the game server's address; the second in place of 127.0.0.1
//   test_account                     the account that sees test regions, which run on dev_server
//   cheat_key, cipher_iv             the cipher of its messages: six letters; 16 bytes, also as hex
//   origin                           the Origin header of the WebSocket handshake
//   text_key, file_key, des_iv       the other ciphers of CheatFun
//   support_group                    the players' chat group
//   day_code_factor, day_code_offset, week_code_factor, week_code_offset   its gift codes
//   guide_page, group_page, review_page   web pages that the settings open
//   store_page                       the game's page in an app store, linked by a share
//   ads_app_id, ads_app_key, ads_placement   the advert service; more ids in promo/rules/ads_kv.h
//   gate_client_id                   the service that limits the play time of minors
//   first_scene                      "Load" unless set; "Edit" starts the content editor
//   test_maps, test_server_maps      folders for the maps that the test mode writes
Text deployment(std::string_view key);
// The number in assets/version.txt, by which a client learns that its server is newer.
int deployedVersion();
// Sets a value for this run; used by tests.
void setDeployment(std::string_view key, const Text& value);
