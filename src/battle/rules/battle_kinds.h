#pragma once
#include "base/fields.h"

// The kinds and enumerations that battle records share.

// Five-element kinds; 雷, 暗 and 光 are mixed ones.
ENUM(BR_WXType, 金, 木, 水, 火, 土, 无, 雷, 暗, 光)

// An outer art (also the basic attack and idling) or an inner power.
ENUM(BR_BAType, 外功, 内功)

// The rows of one art in the table: its base, and what a level adds outside and inside a battle.
ENUM(BR_BALVType, 基础 = 1, 平时每级, 战时每级)

// What one entry of a hit's result does.
ENUM(RE_Type,
     hp_sub_mofa,         // health lost to magic
     hp_sub_body,         // health lost to a blow
     absorb_hp_add,       // health drained by the attacker
     absorb_mp_add,       // qi drained by the attacker
     absorb_mofaAtk,      // magic damage absorbed by the defender's inner powers
     absorb_bodyAtk,      // physical damage absorbed by them
     SubNG_LV,            // levels taken from inner powers
     hp_add,              // health healed
     mp_add,              // qi restored
     mp_sub4NG,           // qi that inner powers spend on absorbing
     buff_t_absorb_Body,  // physical damage absorbed by the side's shield
     buff_t_absorb_Mofa,  // magic damage absorbed by it
     buff_晕眩 = 101, buff_减速 = 102, 暴击 = 201, 保护 = 202, 聚灵 = 203, 复活 = 204, 解控 = 205)

// What a battle is about.
ENUM(MB_RecTypeE, Default, Rank, AtkCity, Fuben, AtkShiLiEnd, PK, QC_PK, YueZhanPK, BiWuPK)
