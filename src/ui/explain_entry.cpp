#include "ui/explain_entry.h"

#include "data/manage_explains.h"
#include "ui/ui_manage.h"

void explainEntry(const Text& name, const Label& beside) {
  const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(name);
  const Ref<UIManage> ui = UIManage::GI();
  if (!entry || !ui) return;
  ui->ShowExplainAt(beside, entry->name, entry->explain,
                    {.type = entry->type, .effect = entry->getAddKV(1, 0)});
}
