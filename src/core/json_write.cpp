// Records as JSON text.
#include <charconv>
#include <cmath>

#include "core/handle.h"
#include "core/json.h"
#include "core/raw_json.h"

namespace {

// Whether a member is left out: none, or at its default.
bool isDefault(const Type& t, const void* p, double standard = 0) {
  if (t.isPlain()) return t.number(p) == standard;
  if (t.kind != Type::InPlace) return !handleOf(p);  // none
  for (const Field& f : t.record()->fields) {
    if (!isDefault(*f.type, memberOf(p, f))) return false;
  }
  return true;
}

class Writer {
 public:
  explicit Writer(bool indented) : indented_(indented) {}
  std::string out;

  void value(const Type& t, const void* p) {
    switch (t.kind) {
      case Type::Bool: out += *static_cast<const bool*>(p) ? "true" : "false"; break;
      case Type::U64: number(*static_cast<const uint64_t*>(p)); break;
      case Type::I64: number(*static_cast<const int64_t*>(p)); break;
      case Type::F32: real(*static_cast<const float*>(p)); break;
      case Type::F64: real(*static_cast<const double*>(p)); break;
      case Type::String: text(static_cast<const Text*>(p)); break;
      case Type::ListOf: list(t, p); break;
      case Type::DicOf: dic(t, p); break;
      case Type::Record: record(recordOf(p)); break;
      case Type::InPlace: members(*t.record(), p); break;
      case Type::Link:
      case Type::Callback:
      case Type::Other: out += "null"; break;
      default: number(int64_t(t.number(p)));
    }
  }

  void record(const Record* r) {
    if (!r) {
      out += "null";
      return;
    }
    if (&r->recordType() == &RawJson::typeInfo()) {
      out += static_cast<const RawJson*>(r)->json.str();
      return;
    }
    Inside inside(*this, r);
    members(r->recordType(), r);
  }

 private:
  // Remembers what is being written: a record that leads back to itself has no JSON form.
  struct Inside {
    Inside(Writer& w, const Counted* o) : w(w) {
      for (const Counted* open : w.open_) {
        if (open == o) throw GameError("a record that holds itself can't be written as JSON");
      }
      w.open_.push_back(o);
    }
    ~Inside() { w.open_.pop_back(); }
    Writer& w;
  };

  template <class N>
  void number(N v) {
    char buffer[32];
    out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, v).ptr);
  }
  template <class F>
  void real(F v) {
    if (!std::isfinite(v)) {
      out += std::isnan(v) ? "\"NaN\"" : v > 0 ? "\"Infinity\"" : "\"-Infinity\"";
      return;
    }
    Text shown = toText(v);
    out += shown.str();
    if (shown.str().find_first_of(".Ee") == std::string::npos) out += ".0";
  }
  void text(const Text* t) {
    if (t->isNone()) {
      out += "null";
    } else {
      quoted(t->str());
    }
  }
  void quoted(std::string_view s) {
    out += '"';
    size_t plain = 0;
    for (size_t i = 0; i < s.size(); ++i) {
      auto c = static_cast<unsigned char>(s[i]);
      if (c >= 0x20 && c != '"' && c != '\\') continue;
      out.append(s, plain, i - plain);
      plain = i + 1;
      switch (c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default: {
          char code[8];
          std::snprintf(code, sizeof code, "\\u%04x", c);
          out += code;
        }
      }
    }
    out.append(s, plain);
    out += '"';
  }

  void open(char c) {
    out += c;
    ++depth_;
    first_ = true;
  }
  // Before each member or element.
  void next() {
    if (!first_) out += ',';
    first_ = false;
    newLine();
  }
  void close(char c) {
    --depth_;
    if (!first_) newLine();
    out += c;
    first_ = false;
  }
  void newLine() {
    if (!indented_) return;
    out += '\n';
    out.append(size_t(depth_) * 2, ' ');
  }
  void key(std::string_view k) {
    next();
    quoted(k);
    out += indented_ ? ": " : ":";
  }

  void members(const RecordType& type, const void* owner) {
    open('{');
    own(type, owner);
    close('}');
  }
  void own(const RecordType& type, const void* owner) {
    if (type.parent) own(*type.parent, owner);
    for (const Field& f : type.fields) {
      const void* p = memberOf(owner, f);
      if (f.flags & NeverWritten) continue;
      if (!inJson(f) || (!(f.flags & AlwaysWritten) && isDefault(*f.type, p, f.standard))) continue;
      key(f.name);
      value(*f.type, p);
    }
    for (const ShownValue& s : type.shown) {
      double v = s.value(owner);
      if (v == 0) continue;
      key(s.name);
      if (s.isBool) {
        out += "true";
      } else if (v == std::floor(v) && std::fabs(v) < 1e15) {
        number(int64_t(v));
      } else {
        real(v);
      }
    }
  }

  void list(const Type& t, const void* p) {
    if (!handleOf(p)) {
      out += "null";
      return;
    }
    Inside inside(*this, handleOf(p));
    const Type& item = t.list->item();
    open('[');
    for (int i = 0, n = t.list->count(p); i < n; ++i) {
      next();
      value(item, t.list->at(p, i));
    }
    close(']');
  }
  void dic(const Type& t, const void* p) {
    if (!handleOf(p)) {
      out += "null";
      return;
    }
    Inside inside(*this, handleOf(p));
    const Type& keyType = t.dic->key();
    const Type& valueType = t.dic->value();
    open('{');
    t.dic->walk(p, [&](const void* k, void* v) {
      key(keyText(keyType, k));
      value(valueType, v);
    });
    close('}');
  }
  static std::string keyText(const Type& t, const void* p) {
    if (!t.isPlain() && t.kind != Type::String) {
      throw GameError("a map with such keys has no JSON form");
    }
    return t.text(p).str();
  }

  bool indented_;
  bool first_ = true;
  int depth_ = 0;
  std::vector<const Counted*> open_;
};

}  // namespace

namespace G_Fun {

Text writeJson(const Type& type, const void* value, bool indented) {
  Writer w(indented);
  w.value(type, value);
  return std::move(w.out);
}

Text writeJson(const Record* record, bool indented) {
  Writer w(indented);
  w.record(record);
  return std::move(w.out);
}

}  // namespace G_Fun
