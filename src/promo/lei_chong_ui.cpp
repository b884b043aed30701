/*
 * Shows the Vip levels as pages side by side, together with the player's progress to the next one.
 * init builds a page for each level and then moves to one that fits the total. The arrows go
 * through toPage, which springs the view, while a view that comes to rest reports through
 * onStopped. Both ways end in arriveAt, which keeps the page number and the arrows in step.
 */
#include "promo/lei_chong_ui.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "promo/rules/lei_chong_data.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

LeiChongUI* ShowLeiChong(int total) {
  return openWindow<LeiChongUI>({.file = "promo/privileges"},
                                [&](LeiChongUI& w) { w.init(total); });
}

void LeiChongUI_One::SetD(const LeiChongDataOneD& row) {
  m_oL->setText(format("Vip:{0}", row.lv));
  m_oValueL->setText(row.getShowS() + format("需总共累计仙玉:{0}个", row.to));
}

void LeiChongUI::init(int total) {
  m_oLeft->setCB([this] { toPage(m_oNowPage - 1); });
  m_oRight->setCB([this] { toPage(m_oNowPage + 1); });
  m_oHelpC->setCB([this] { Help(); });
  m_oSV->onStopped.set(
      [this] { arriveAt(toInt(std::nearbyint(-m_oSV->offset().x / m_oSV->pageSize))); });

  m_oSV_P->destroyChildren();
  m_u_max_page = 0;
  const auto& levels = LeiChongData::GI().getDic();
  for (const auto& [id, row] : levels) {
    G_Fun::addRow(m_u_max_page++, m_oOne, m_oSV_P, {{0, 0}, 0, levels.count(), m_oSV->pageSize})
        .need<LeiChongUI_One>()
        .SetD(*row);
  }
  m_oSV->resetPosition();
  // showProgress runs at once, in the capture; only the move waits. The level serves as a page
  // index from 0, capped at the last page: with 5 pages, level 5 opens page 4.
  delay(0.01f, [this, level = showProgress(total)] { toPage(std::min(level, m_u_max_page - 1)); });
}

// Relies on getNextD to give a row for whatever level was reached, the highest included.
int LeiChongUI::showProgress(int total) {
  const Ptr<LeiChongDataOneD> reached = LeiChongData::GI().getD(total);
  const int level = reached ? reached->lv : 0;
  const Ptr<LeiChongDataOneD> next = LeiChongData::GI().getNextD(level);
  m_oProgressL->setText(format("{0}/{1}", total, next->to));
  m_oPreL->setText(format("Vip{0}", level));
  m_oAftL->setText(format("Vip{0}", next->lv));
  // The lower bound of 1 prevents a division by zero, and the clamp keeps a total beyond the
  // target at a full bar.
  m_oProgressBG->setValue(std::clamp(float(total) / float(std::max(next->to, 1)), 0.f, 1.f));
  return level;
}

void LeiChongUI::toPage(int page) {
  if (page < 0 || page >= m_u_max_page) return;
  arriveAt(page);
  m_oSV->springTo({-m_oSV->pageSize * float(page), 0}, {}, 6);
}

void LeiChongUI::arriveAt(int page) {
  m_oNowPage = page;
  m_oLeft->object()->need<Button>().setFaded(page == 0);
  m_oRight->object()->need<Button>().setFaded(page == m_u_max_page - 1);
}

void LeiChongUI::Help() {
  const Widget& button = m_oHelpC->object()->need<Sprite>();
  UIManage::GI()->ShowExplain(
      button.object()->worldPosition(), {button.width, button.height}, "累充说明",
      "每次购买仙玉将会自动累计，比如说购买了10个仙玉即可达到Vip1，到达不同阶段的Vip可享受不同的特权"
      "(异界为相对公平的世界，所以在异界中并不享受Vip特权)。");
}
