#include "ui/dormant/tutorial_target.h"

#include "base/log.h"
#include "core/kv.h"
#include "core/nc.h"

void BT_Click_StartEnd::AddGo(Widget* widget) {
  if (!m_listAddGo) m_listAddGo = New;
  m_listAddGo.add(widget);
}

void BT_Click_StartEnd::onStart() {
  if (!KV::GI().bIsShowTutorial) return;
  if (!m_sTag) return logError("BT_Click_StartEnd " + object()->name);
  if (!m_oClickGo) return logError("m_oClickGo == null");
  Ptr<MT::TutorialMsg> target = New;
  target->OriginalGo = object();
  target->tag = m_sTag;
  target->m_listAddGo = m_listAddGo;
  const Rect area = m_oClickGo->bounds();
  target->size = {area.width, area.height};
  NC::DC().Post(NC_Msg::Tutorial_OneStartEnd, Ref<Object>(object()), target);
}
