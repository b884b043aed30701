#pragma once
#include "data/goods_enum.h"

// Interface of a view that is notified when a person's values change; the player's day view is one.
class PersonView {
 public:
  virtual void updateLabel(const Text& key, const Text& value) = 0;
  virtual void flushPlayerInfoUI() = 0;
  virtual void dayFlushUI(const Text& key) = 0;
  virtual void addProcess(goodsEnum k, int v, const Text& time) = 0;
  // Adds a line to the day's log.
  virtual void addToDayActionData(const Text& name, goodsEnum key, int v, const Text& actionName,
                                  PASuccessType isSuccess, ADFromType fromType,
                                  const Text& goods_id, GoodsAddValueType addValueType) = 0;
  // Adds a battle to the day's log.
  virtual void battleResult(const Text& /*place*/, bool /*isWin*/, const Text& /*time*/,
                            const Text& /*actionName*/, const Text& /*otherLeader*/) {}

 protected:
  ~PersonView() = default;
};
