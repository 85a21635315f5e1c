#include "engine/core/operations.h"

#include "engine/core/errors.h"

namespace {

struct CallNamed : OperationVisitor {
  const std::string& name;
  const Argument& argument;
  bool found = false;

  CallNamed(const std::string& n, const Argument& a) : name(n), argument(a) {}
  void Visit(const char* operation, const std::function<void(const Argument&)>& call) override {
    if (found || name != operation) return;
    found = true;
    call(argument);
  }
};
struct FindNamed : OperationVisitor {
  const std::string& name;
  bool found = false;

  explicit FindNamed(const std::string& n) : name(n) {}
  void Visit(const char* operation, const std::function<void(const Argument&)>&) override {
    found = found || name == operation;
  }
};

}  // namespace

void Callbacks::operator()() const {
  for (const auto calls = entries; const Entry& entry : calls) {
    DataObject* object = entry.object.Get();
    if (!object) continue;
    const auto memory = object->KeepMemory();
    CallNamed call(entry.operation, entry.argument);
    object->VisitOperations(call);
  }
}

void FieldOperations<Callbacks>::Read(Callbacks& field, const Json& data,
                                      const References& references) {
  FieldOperations<std::vector<Callbacks::Entry>>::Read(field.entries, data, references);
  for (const auto& entry : field.entries) {
    FindNamed find(entry.operation);
    if (entry.object) entry.object->VisitOperations(find);
    if (!find.found) field_data::Fail("there is no operation \"" + entry.operation + "\"");
  }
}
