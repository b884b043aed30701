#include "core/repair.h"

#include "base/log.h"
#include "core/handle.h"

namespace {

class RecordRepair {
 public:
  explicit RecordRepair(const std::function<bool(Record&)>& check) : check_(check) {}

  void record(Record& r, const std::string& path) {
    const RecordType& type = r.recordType();
    type.walk([&](const Field& f) {
      if (!inJson(f) || f.type->isValue()) return;
      void* member = memberOf(&r, f);
      const std::string place = path + "." + f.name;
      if (isNullRecord(*f.type, member) && type.create) {
        const Ptr<Record> fresh = type.create();
        setHandle(member, handleOf(memberOf(fresh.get(), f)));
        if (handleOf(member)) note(place, "is null; made anew");
      }
      value(*f.type, member, place);
    });
    if (check_ && check_(r)) note(path, "is out of range; clamped");
  }

  int count = 0;

 private:
  static bool isNullRecord(const Type& type, const void* field) {
    return type.kind == Type::Record && !handleOf(field);
  }

  void note(const std::string& place, const char* what) {
    logWarning(place + " " + what);
    ++count;
  }

  void value(const Type& type, void* field, const std::string& path) {
    if (type.isValue() || type.kind >= Type::Link || !handleOf(field)) return;
    if (type.kind == Type::Record) record(*recordOf(field), path);
    if (type.kind == Type::ListOf) list(*type.list, field, path);
    if (type.kind == Type::DicOf) map(*type.dic, field, path);
  }

  // Both fill a new container with the entries that are kept.
  void list(const ListAccess& access, void* field, const std::string& path) {
    const Type& item = access.item();
    if (item.isValue()) return;
    const Ptr<Counted> old = handleOf(field);
    access.renew(field);
    for (int i = 0; i < access.count(&old); ++i) {
      void* entry = access.at(&old, i);
      if (keep(item, entry, path + "." + std::to_string(i))) item.assign(access.add(field), entry);
    }
  }
  void map(const DicAccess& access, void* field, const std::string& path) {
    const Type& item = access.value();
    if (item.isValue()) return;
    const Ptr<Counted> old = handleOf(field);
    access.renew(field);
    access.walk(&old, [&](const void* key, void* entry) {
      if (keep(item, entry, path + "." + access.key().text(key).str())) {
        item.assign(access.need(field, key), entry);
      }
    });
  }
  bool keep(const Type& type, void* entry, const std::string& path) {
    if (isNullRecord(type, entry)) {
      note(path, "is null; skipped");
      return false;
    }
    value(type, entry, path);
    return true;
  }

  const std::function<bool(Record&)>& check_;
};

}  // namespace

int repairRecord(Record& record, const std::function<bool(Record&)>& check) {
  RecordRepair repair(check);
  repair.record(record, record.recordType().name);
  return repair.count;
}
