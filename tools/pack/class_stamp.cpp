/*
 * Writes the classes that ClassInfo::all() gives into one text: names, bases, fields with their
 * types, operations and layout notes, with a space behind each word. The add overloads of
 * Description call one another until only words and numbers are left. The text follows the order
 * of the classes and of their members, so another order gives another text.
 */
#include "class_stamp.h"

#include <ranges>

#include "engine/object/class_info.h"
#include "engine/ui/ui_screen.h"

using namespace engine;

namespace pack {

namespace {

// Everything that one may put into it, one thing behind the other.
class Description {
 public:
  std::string text;

  void add(std::string_view word) { (text += word) += ' '; }
  // Without this overload a std::string would count as a range and be written letter by letter.
  void add(const std::string& word) { add(std::string_view(word)); }
  void add(const Json& value) { add(value.dump()); }
  template <class Number>
  requires std::is_arithmetic_v<Number>
  void add(Number number) { add(toText(number)); }
  template <class First, class Second>
  void add(const std::pair<First, Second>& pair) {
    add(pair.first);
    add(pair.second);
  }
  template <std::ranges::range List>
  void add(const List& list) {
    // The count keeps neighbouring lists apart: {a}, {b} gives "1 a 1 b", while {a, b}, {} gives
    // "2 a b 0".
    add(list.size());
    for (const auto& item : list) add(item);
  }

  template <HasFields Record>
  void add(const Record& record) {
    Record::visitFields([this](std::string_view, const auto& field) { add(field); }, record);
  }

  void add(const ValueType& type) {
    add(static_cast<int32_t>(type.kind));
    add(type.assetKind);
    if (type.componentClass) add(type.componentClass().name);
    if (type.element) add(*type.element);
    for (const auto& [name, value] : type.fields) {
      add(name);
      add(*value);
    }
  }
  void add(const ClassInfo& info) {
    add(info.name);
    if (info.base) add(info.base->name);
    add(info.create != nullptr);
    for (const FieldInfo& field : info.fields) {
      add(field.name);
      add(*field.type);
    }
    for (const OperationInfo& operation : info.operations) {
      add(operation.name);
      add(static_cast<int32_t>(operation.argument));
    }
    if (const LayoutNotes* notes = LayoutNotes::find(info.name)) add(*notes);
  }
};

}  // namespace

std::string describeClasses() {
  Description description;
  for (const ClassInfo* info : ClassInfo::all()) description.add(*info);
  return std::move(description.text);
}

}  // namespace pack
