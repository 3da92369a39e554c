#pragma once
// What the engine knows of a component class: its name, its fields, its operations and which hooks it uses.
//
//   // TitlePanel.h                                        // TitlePanel.cpp
//   class UITitlePanel : public FComponent {                REGISTER_CLASS(UITitlePanel)
//     CLASS(UITitlePanel, FComponent)
//     Ref<Label> kVersion;
//     void OnClick_Start();
//     FIELDS(kVersion)
//     OPERATIONS(OnClick_Start)
//   };
//
// Content may set exactly the listed fields and bind exactly the listed operations. Constructors set values
// and nothing else: the class is built once without any scene to learn its layout. An operation takes
// nothing, a number, a text or an object, and its name is not overloaded.

#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/object/callback.h"
#include "engine/object/fields.h"
#include "engine/object/value.h"

namespace engine {

class Component;

// When in the frame a class gets its onLateFrame: what moves models, then what moves cameras, then the rest,
// which sees both where they will be drawn.
enum class LateFrame { Models, Cameras, Rest };

// Hooks that cost time when nobody overrides them.
enum class Hook : uint32_t {
  Started = 1,
  EarlyFrame = 2,
  PhysicsStep = 4,
  Frame = 8,
  LateFrame = 16,
  Pause = 32,
  Focus = 64,
  Quit = 128,
  ScreenResized = 256,
  Touch = 512,  // it can be pressed or clicked
  Drag = 1024,  // it wants the drags that begin on it
  LateModels = 2048,
  LateCameras = 4096,
  Contact = 8192,  // it hears of contacts or triggers
};

constexpr Hook lateHook(LateFrame group) {
  return group == LateFrame::Models    ? Hook::LateModels
         : group == LateFrame::Cameras ? Hook::LateCameras
                                       : Hook::LateFrame;
}

struct FieldInfo {
  std::string_view name;
  size_t offset;
  const ValueType* type;
  void* in(Component& component) const;
  const void* in(const Component& component) const;
};

class OperationInfo {
 public:
  enum class Argument { None, Integer, Number, Text, Object };

  template <class C, class... P>
  OperationInfo(std::string_view operationName, void (C::*operation)(P...));

  // The operation of that component, with an argument that is brought into the form it takes.
  Callback<void()> bind(Component& target, const OperationArgument& argument) const {
    return bind_(target, key, argument);
  }

  std::string_view name;
  OperationKey key;
  Argument argument = Argument::None;

 private:
  Callback<void()> (*bind_)(Component& target, OperationKey operation, const OperationArgument& argument);
};

class ClassInfo {
 public:
  std::string_view name;
  const ClassInfo* base = nullptr;
  std::unique_ptr<Component> (*create)() = nullptr;               // null for an abstract class
  void (*collect)(ClassInfo& into, Component& sample) = nullptr;  // gives its fields and operations to `into`
  uint32_t hooks = 0;
  std::vector<FieldInfo> fields;  // those of the base classes first
  std::vector<OperationInfo> operations;

  bool isA(const ClassInfo& other) const;
  bool uses(Hook hook) const { return hooks & static_cast<uint32_t>(hook); }
  const FieldInfo* field(std::string_view name) const;
  const OperationInfo* operation(std::string_view name) const;

  static const ClassInfo* find(std::string_view name);
  static std::vector<const ClassInfo*> all();  // by name
  static bool add(std::string_view name, const ClassInfo& (*info)());
};

namespace detail {

::engine::Object* asObject(Component& component);

struct FieldCollector {
  ClassInfo& info;
  const void* object;
  template <class T>
  void operator()(std::string_view name, T& field) const {
    const size_t offset = reinterpret_cast<const char*>(&field) - static_cast<const char*>(object);
    add(name, offset, valueType<T>());
  }
  void add(std::string_view name, size_t offset, const ValueType& type) const;
};

struct OperationCollector {
  ClassInfo& info;
  void add(const OperationInfo& operation) const;  // a derived class may give it anew
};

template <class Value>
constexpr OperationInfo::Argument argumentOf() {
  using enum OperationInfo::Argument;
  if constexpr (std::is_integral_v<Value> || std::is_enum_v<Value>)
    return Integer;
  else if constexpr (std::is_floating_point_v<Value>)
    return Number;
  else if constexpr (std::is_same_v<Value, std::string>)
    return Text;
  else {
    static_assert(std::is_same_v<Value, SceneObject*> || std::is_same_v<Value, Ref<SceneObject>>,
                  "an operation takes a number, a text or an object");
    return Object;
  }
}

template <class Value>
auto valueOf(const OperationArgument& argument) {
  const int64_t* whole = std::get_if<int64_t>(&argument);
  if constexpr (argumentOf<Value>() == OperationInfo::Argument::Integer) {
    return static_cast<Value>(whole ? *whole : 0);
  } else if constexpr (argumentOf<Value>() == OperationInfo::Argument::Number) {
    const double* number = std::get_if<double>(&argument);
    return static_cast<Value>(number ? *number : whole ? static_cast<double>(*whole) : 0.0);
  } else if constexpr (argumentOf<Value>() == OperationInfo::Argument::Text) {
    const std::string* text = std::get_if<std::string>(&argument);
    return text ? *text : std::string();
  } else {
    const Ref<SceneObject>* object = std::get_if<Ref<SceneObject>>(&argument);
    return object ? *object : Ref<SceneObject>();
  }
}

// One for each kind of argument, whatever class the operation is of.
template <class... P>
Callback<void()> bindOperation(Component& target, OperationKey key, const OperationArgument& argument) {
  void (Object::*operation)(P...);
  std::memcpy(&operation, &key, sizeof operation);
  return {asObject(target), operation, valueOf<std::decay_t<P>>(argument)...};
}

template <class T>
concept ListsFields = HasFields<T> && !requires {
  requires std::is_same_v<typename T::OwnFields, typename T::Super::OwnFields>;
};
template <class T>
concept ListsOperations = requires {
  typename T::OwnOperations;
}
&&!requires { requires std::is_same_v<typename T::OwnOperations, typename T::Super::OwnOperations>; };

// Base classes first, so that a list reads as a person would write it. Each class compiles its own part
// alone: those of the bases would cost as much again.
template <class T>
void collect(ClassInfo& into, Component& sample) {
  if constexpr (!std::is_void_v<typename T::Super>) T::Super::staticClass().collect(into, sample);
  if constexpr (ListsFields<T>) T::visitFields(FieldCollector{into, &sample}, static_cast<T&>(sample));
  if constexpr (ListsOperations<T>) T::visitOperations(OperationCollector{into});
}

template <class T>
ClassInfo describeClass(std::string_view name, uint32_t hooks) {
  ClassInfo info;
  info.name = name;
  info.hooks = hooks;
  info.collect = &collect<T>;
  if constexpr (!std::is_void_v<typename T::Super>) info.base = &T::Super::staticClass();
  if constexpr (!std::is_abstract_v<T>) {
    info.create = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    const std::unique_ptr<T> sample = std::make_unique<T>();
    collect<T>(info, *sample);
  }
  return info;
}

}  // namespace detail

template <class C, class... P>
OperationInfo::OperationInfo(std::string_view operationName, void (C::*operation)(P...))
    : name(operationName),
      key(operationKey(static_cast<void (Object::*)(P...)>(operation))),
      bind_(&detail::bindOperation<P...>) {
  static_assert(sizeof...(P) <= 1, "an operation takes one argument at most");
  if constexpr (sizeof...(P) == 1) argument = detail::argumentOf<std::decay_t<P>...>();
}

}  // namespace engine

#define ENGINE_USES_AS(hook, flag)                                             \
  (std::is_same_v<decltype(&Self::hook), decltype(&::engine::Component::hook)> \
       ? 0u                                                                    \
       : static_cast<uint32_t>(flag))
#define ENGINE_USES(hook, Flag) ENGINE_USES_AS(hook, ::engine::Hook::Flag)

#define CLASS(Class, Base)                         \
 public:                                           \
  using Self = Class;                              \
  using Super = Base;                              \
  static const ::engine::ClassInfo& staticClass(); \
  const ::engine::ClassInfo& classInfo() const override { return staticClass(); }

#define ENGINE_OPERATION(name) collector.add({#name, &Self::name});
#define OPERATIONS(...)                                     \
  struct OwnOperations {};                                  \
  template <class Collector>                                \
  static void visitOperations(const Collector& collector) { \
    ENGINE_FOR_EACH(ENGINE_OPERATION, __VA_ARGS__)          \
  }

// In the class's .cpp file, at namespace scope.
#define REGISTER_CLASS(Class)                                                                               \
  const ::engine::ClassInfo& Class::staticClass() {                                                         \
    static const ::engine::ClassInfo info = ::engine::detail::describeClass<Self>(                          \
        #Class, ENGINE_USES(onStarted, Started) | ENGINE_USES(onEarlyFrame, EarlyFrame) |                   \
                    ENGINE_USES(onPhysicsStep, PhysicsStep) | ENGINE_USES(onFrame, Frame) |                 \
                    ENGINE_USES_AS(onLateFrame, ::engine::lateHook(Self::kLateFrame)) |                     \
                    ENGINE_USES(onContactBegin, Contact) | ENGINE_USES(onContactStay, Contact) |            \
                    ENGINE_USES(onContactEnd, Contact) | ENGINE_USES(onTriggerBegin, Contact) |             \
                    ENGINE_USES(onTriggerStay, Contact) | ENGINE_USES(onTriggerEnd, Contact) |              \
                    ENGINE_USES(onPause, Pause) | ENGINE_USES(onFocus, Focus) | ENGINE_USES(onQuit, Quit) | \
                    ENGINE_USES(onScreenResized, ScreenResized) | ENGINE_USES(onPress, Touch) |             \
                    ENGINE_USES(onClick, Touch) | ENGINE_USES(onDrag, Drag));                               \
    return info;                                                                                            \
  }                                                                                                         \
  [[maybe_unused]] static const bool ENGINE_JOIN(registeredClass, __COUNTER__) =                            \
      ::engine::ClassInfo::add(#Class, &Class::staticClass);
