#include "core/copy.h"

#include <unordered_map>

#include "base/log.h"
#include "core/base_data.h"
#include "core/handle.h"
#include "core/json.h"

namespace {

// How far a copy goes: only the plain values of inner records; all but the values of maps; all.
enum class Depth { Flat, Usual, Deep };

// One copy in progress: remembers what has been copied, so that shared parts stay shared.
class Copier {
 public:
  explicit Copier(Depth depth = Depth::Usual) : depth_(depth) {}

  void members(const RecordType& type, const void* from, void* to) {
    if (type.parent) members(*type.parent, from, to);
    for (const Field& f : type.fields) {
      if (f.flags & SharedItems) {
        arrayOf(*f.type, memberOf(from, f), memberOf(to, f));
      } else {
        value(*f.type, memberOf(from, f), memberOf(to, f));
      }
    }
  }

  void value(const Type& t, const void* from, void* to) {
    switch (t.kind) {
      case Type::Record: record(from, to); break;
      case Type::ListOf:
        if (begin(t.list->renew, from, to)) items(t, from, to);
        break;
      case Type::DicOf:
        if (begin(t.dic->renew, from, to)) entries(t, from, to);
        break;
      case Type::Callback:
        if (t.isSet(from)) logError("GF_Clone: a callback can't be copied");
        break;
      case Type::Link:
        if (depth_ == Depth::Flat && !t.target(from)) break;
        t.assign(to, from);
        links_.push_back({&t, to});
        break;
      default:
        if (t.assign) t.assign(to, from);
    }
  }

  void record(const void* from, void* to) {
    const Record* source = recordOf(from);
    if (!source) return leaveOut(to);
    if (depth_ == Depth::Flat && dynamic_cast<const BaseData*>(source)) {
      return setHandle(to, handleOf(from));
    }
    if (auto known = copies_.find(source); known != copies_.end()) {
      return setHandle(to, known->second);
    }
    const RecordType& type = source->recordType();
    if (!type.create) {
      logError(std::string("GF_Clone: ") + type.name + " can't be made without arguments");
      return leaveOut(to);
    }
    Ptr<Record> copy = type.create();
    copies_[source] = copy.get();
    if (depth_ == Depth::Flat) {
      CloneHelper::Copy(*copy, *source);
    } else {
      members(type, source, copy.get());
    }
    setHandle(to, copy.get());
  }

  void know(const Counted* from, Counted* to) { copies_[from] = to; }

  // Turns links to what was copied into links to the copies.
  void finish() {
    for (auto [type, field] : links_) {
      auto copy = copies_.find(type->target(field));
      if (copy != copies_.end()) type->link(field, copy->second);
    }
  }

 private:
  // The source has nothing for this place.
  void leaveOut(void* to) {
    if (depth_ != Depth::Flat) setHandle(to, nullptr);
  }

  // Gives `to` its own container, unless the source's was copied before. False: nothing to fill.
  bool begin(void (*renew)(void*), const void* from, void* to) {
    const Counted* source = handleOf(from);
    if (!source) {
      leaveOut(to);
      return false;
    }
    if (auto known = copies_.find(source); known != copies_.end()) {
      setHandle(to, known->second);
      return false;
    }
    renew(to);
    copies_[source] = handleOf(to);
    return true;
  }

  void items(const Type& t, const void* from, void* to) {
    const Type& item = t.list->item();
    const int count = t.list->count(from);
    // All places first: what is inside them must not move while it is being filled.
    for (int i = 0; i < count; ++i) t.list->add(to);
    for (int i = 0; i < count; ++i) value(item, t.list->at(from, i), t.list->at(to, i));
  }

  void entries(const Type& t, const void* from, void* to) {
    const Type& keyType = t.dic->key();
    const Type& valueType = t.dic->value();
    if (keyType.isValue()) {
      t.dic->walk(from, [&](const void* key, void*) { t.dic->need(to, key); });
      t.dic->walk(from, [&](const void* key, void* v) {
        if (depth_ == Depth::Deep) {
          value(valueType, v, t.dic->need(to, key));
        } else {
          valueType.assign(t.dic->need(to, key), v);
        }
      });
      return;
    }
    std::vector<Ptr<Counted>> keys;
    t.dic->walk(from, [&](const void* key, void*) {
      value(keyType, key, &keys.emplace_back());
      t.dic->need(to, &keys.back());
    });
    size_t i = 0;
    t.dic->walk(from,
                [&](const void*, void* v) { value(valueType, v, t.dic->need(to, &keys[i++])); });
  }

  void arrayOf(const Type& t, const void* from, void* to) {
    if (!begin(t.list->renew, from, to)) return;
    for (int i = 0; i < t.list->count(from); ++i) {
      t.list->item().assign(t.list->add(to), t.list->at(from, i));
    }
  }

  Depth depth_;
  std::unordered_map<const Counted*, Counted*> copies_;
  std::vector<std::pair<const Type*, void*>> links_;
};

}  // namespace

namespace G_Fun {

void copyInto(const Record& src, Record& dest) {
  Copier copier;
  copier.know(&src, &dest);
  copier.members(src.recordType(), &src, &dest);
  copier.finish();
}

static Ptr<Record> newCopy(const Record& src, Copier copier) {
  const RecordType& type = src.recordType();
  if (!type.create) throw GameError(std::string(type.name) + " can't be copied");
  Ptr<Record> out = type.create();
  copier.know(&src, out.get());
  copier.members(type, &src, out.get());
  copier.finish();
  return out;
}

Ptr<Record> copyOf(const Record& src) { return newCopy(src, Copier()); }
Ptr<Record> deepCopyOf(const Record& src) { return newCopy(src, Copier(Depth::Deep)); }

void copyValue(const Type& type, const void* src, void* dest) {
  Copier copier;
  copier.value(type, src, dest);
  copier.finish();
}

}  // namespace G_Fun

namespace CloneHelper {

void Copy(Record& dst, const Record& src, const RecordType& type) {
  const bool alike = &dst.recordType() == &type && &src.recordType() == &type;
  type.walk([&](const Field& f) {
    if (!f.type->isValue()) return;
    const Field* from = alike ? &f : src.recordType().find(f.name);
    const Field* to = alike ? &f : dst.recordType().find(f.name);
    if (!from || !to || from->type != to->type) return;
    to->type->assign(memberOf(&dst, *to), memberOf(&src, *from));
  });
}

Ptr<Record> cloneOf(const Ptr<Record>& obj) {
  Ptr<Record> out;
  Copier(Depth::Flat).record(&obj, &out);
  return out;
}

void clone(Record& dst, const Record& src) {
  Copier copier(Depth::Flat);
  copier.know(&src, &dst);
  copier.members(src.recordType(), &src, &dst);
  copier.finish();
}

}  // namespace CloneHelper

Text G_Fun::getAttributeByName(const Record& _o, std::string_view _name) {
  const Field* f = _o.recordType().find(_name);
  if (!f) return nullptr;
  const void* p = memberOf(&_o, *f);
  const bool isSimple = f->type->isPlain() || f->type->kind == Type::String;
  return isSimple ? f->type->text(p) : writeJson(*f->type, p, false);
}
