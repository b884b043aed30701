#pragma once
#include "base/fields.h"

// The attribute or resource that a gain, a condition or a person's value refers to.
ENUM(goodsEnum, NullEnum, 晶石, 境界, 精力, 家族, 炼体, 资质, 毅力, 探索_资质, 探索_毅力, 预设_晶石,
     预设_境界, 预设_毅力, 预设_家族, 预设_炼体, 预设_资质, 武器等级, 晶石不足, 主内功, 主内功等级,
     辅内功, 辅内功等级, 外功1, 外功2, 外功3, 内功1_存在, 内功2_存在, 已经满级, 内功1_不满级,
     内功2_不满级, 排名_奖励, 家族_奖励, 地区排名, 全部物品, 全部事件)

// What kind of thing a row of the goods table is.
ENUM(goodsDataType, 默认, 秘籍, 秘籍残章)

// Kind of a record that stands behind a member of `goodsEnum`.
ENUM(goodsTypeEnum, 默认, 行动, 物品, 生活技能, 生活技能等级, 武功, 说明, 残章, 事件)

// What is done with an action's yield.
ENUM(PASelType, 自用, 出售)

// The kind of an action's time condition.
ENUM(MATimePADataType, Week, Time, EveryDay)

// The page of the plan window that lists an action.
ENUM(PACategory, 所有 = 0, 日常 = 1, 修炼 = 2, 事件 = 3, 生活 = 4, 任务 = 5, 不显示 = -1)

ENUM(PAOptionalType, 默认, 买卖, 修炼外功, 修炼内功)

// 阶段: a stage task, whose bar shows an art's way to its next level.
ENUM(PAActionType, 默认, 阶段)

// 内功1, 内功2: the action is named after the player's main or secondary inner art.
ENUM(PAShowType, 默认, 内功1, 内功2)

// 队伍: party against party.
ENUM(PABattleType, 默认, 队伍)

// Whether an action can be planned: yes; yes, and nothing of lower priority can; no.
ENUM(PACanDoCheck, Next, BreakAndAdd, Remove)

// A goods condition: must be there; is used up; is used up once more for each skill level.
ENUM(PACondiType, 存在, 消耗, 消耗4LV)

// When a gain is granted.
ENUM(PAAddType, 参加就有, 战斗胜利, 战斗概率获得, 技能概率获得, 任务概率获得, 阶段任务完成,
     战斗Failed, 任务概率互斥获得)

// Outcome of a done action.
ENUM(PASuccessType, Default = 0, Success = 1, Failed = -1, BattleSuccess = 2, BattleFailed = 3,
     StageTaskEnd = 4, LifeSkillSuccess = 5, LifeSkillFailed = 6)

// What the amount of a gain means.
ENUM(GoodsAddValueType, 默认, 物品ID, 物品名字, 阶段任务属性, 一类物品)

// Where a gain comes from.
ENUM(ADFromType, 默认, 排名, 晚上, 战斗结果获得, 使用物品, Jing石不足, 常规物品生成, 生活技能生成,
     行动Shi败, 技能升级, 阶段任务完成, 已经满级, 家族, 事件解锁)
