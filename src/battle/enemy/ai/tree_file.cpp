#include "battle/enemy/ai/tree_file.h"

#include "battle/enemy/ai/BTCondition.h"
#include "battle/enemy/ai/leaves.h"

namespace {

// Reads the keys of one node. Names that must be right are told when they aren't, the others count as None.
class Keys {
 public:
  Keys(const Json& json, std::vector<ContentError>& errors) : json_(json), errors_(errors) {}

  std::string text(const char* key) const { return json_[key].text(); }
  bool flag(const char* key) const { return json_[key].isText() && json_[key].string() == "true"; }

  float number(const char* key) const {
    const std::string written = text(key);
    if (written.empty()) return 0;
    if (const auto value = parseNumber(written)) return static_cast<float>(*value);
    fail(key, format("\"{0}\" is no number", written));
    return 0;
  }

  template <class E>
  E loose(const char* key) const {
    return enumValue(text(key), E{});
  }
  template <class E>
  E strict(const char* key, bool isNeeded = true) const {
    const std::string written = text(key);
    if (written.empty() && !isNeeded) return E{};
    if (const auto member = enumValue<E>(written)) return *member;
    if (const auto value = parseInt32(written)) return static_cast<E>(*value);
    fail(key, written.empty() ? format("\"{0}\" is missing", key)
                              : format("there is no {0} \"{1}\"", key, written));
    return E{};
  }

  void fail(const char* key, std::string what) const {
    const Json* where = json_.find(key);
    errors_.push_back({where ? where->line() : json_.line(), std::move(what)});
  }

 private:
  const Json& json_;
  std::vector<ContentError>& errors_;
};

std::unique_ptr<BTNode> readAction(const Keys& keys) {
  auto node = std::make_unique<BTAction>();
  node->mActionCommand = keys.strict<eActionCommand>("Command");
  node->mParam.Direction = keys.loose<eDirection>("Direction");
  node->mParam.minValue = keys.number("MinValue");
  node->mParam.maxValue = keys.number("MaxValue");
  node->mParam.distCommand = keys.strict<eActionCommand>("DistCommand", false);
  node->mParam.posByTargetDir = keys.flag("PosByTargetDir");
  node->mParam.LookAtByRotate = keys.number("LookAtByRotation") != 0;
  return node;
}

std::unique_ptr<BTNode> readRemoveAction(const Keys& keys) {
  auto node = std::make_unique<BTRemoveAction>();
  node->actionCommand = keys.strict<eActionCommand>("Command");
  return node;
}

std::unique_ptr<BTNode> readHangingAround(const Keys& keys) {
  auto node = std::make_unique<BTHangingAround>();
  node->m_param.minDuration = keys.number("MinDuration");
  node->m_param.maxDuration = keys.number("MaxDuration");
  node->m_param.distActionCommand = keys.strict<eActionCommand>("DistCommand", false);
  node->m_param.randomCheckDist = keys.flag("RandomCheckDist");
  node->m_param.turn = keys.flag("Turn");
  if (!keys.text("Direction").empty())
    for (const std::string& name : split(keys.text("Direction"), ','))
      node->m_param.directions.push_back(enumValue(trimmed(name), eDirection::None));
  return node;
}

std::unique_ptr<BTNode> readCallFunc(const Keys& keys) {
  auto node = std::make_unique<BTCallFunc>();
  node->m_eCallFunc = keys.strict<BTCallFunc::eOwnerCallFunc>("Func");
  return node;
}

std::unique_ptr<BTNode> readCoolTime(const Keys& keys) {
  auto node = std::make_unique<BTCoolTime>();
  node->m_coolTime = keys.number("CoolTime");
  return node;
}

std::unique_ptr<BTNode> readInput(const Keys& keys) {
  auto node = std::make_unique<BTInput>();
  node->mDirection = keys.loose<eDirection>("Direction");
  node->mButton = keys.loose<BTInput::eButtonType>("Button");
  node->mbRepeat = keys.flag("Repeat");
  node->mWaitTime = keys.number("WaitTime");
  node->mWaitAni = keys.text("WaitAni");
  node->mWaitCutFrame = keys.text("WaitCutFrame");
  node->mHeighest = keys.number("Highest");
  node->mMinChargeTime = keys.number("MinChargeTime");
  node->mMaxChargeTime = keys.number("MaxChargeTime");
  return node;
}

// A value that can't suit its question would fail for ever, and nobody would see why.
void checkValue(const BTCondition& node, const Keys& keys) {
  const bool isBool = node.m_value == "true" || node.m_value == "false";
  const auto suits = [&] {
    switch (BTCondition::KindOf(node.m_eOwnerRefValue)) {
      case BTCondition::Kind::Float: return parseNumber(node.m_value).has_value();
      case BTCondition::Kind::Int: return parseInt32(node.m_value).has_value();
      case BTCondition::Kind::Bool: return isBool;
      case BTCondition::Kind::Unit: return node.m_value == "Player" || node.m_value == "OtherObject";
      case BTCondition::Kind::Command: return enumValue<eActionCommand>(node.m_value).has_value();
      case BTCondition::Kind::None:
      case BTCondition::Kind::Text: break;
    }
    return true;
  };
  if (!suits())
    keys.fail("Value", format("\"{0}\" is no value for {1}", node.m_value, enumName(node.m_eOwnerRefValue)));
  if (BTCondition::NeedsCommand(node.m_eOwnerRefValue)) keys.strict<eActionCommand>("Param");
}

std::unique_ptr<BTNode> readCondition(const Keys& keys) {
  auto node = std::make_unique<BTCondition>();
  node->m_eOwnerRefValue = keys.strict<BTCondition::eOwnerReferenceValue>("Reference");
  node->m_eCompareType = keys.strict<eCompareType>("Compare", false);
  node->m_value = keys.text("Value");
  node->m_param = keys.text("Param");
  checkValue(*node, keys);
  return node;
}

std::unique_ptr<BTNode> readLeaf(std::string_view type, const Keys& keys) {
  struct Kind {
    std::string_view type;
    std::unique_ptr<BTNode> (*read)(const Keys&);
  };
  static constexpr Kind kKinds[] = {{"Condition", readCondition},
                                    {"Action", readAction},
                                    {"RemoveAction", readRemoveAction},
                                    {"HangingAround", readHangingAround},
                                    {"CallFunc", readCallFunc},
                                    {"CoolTime", readCoolTime},
                                    {"Input", readInput},
                                    {"WaitAction", [](const Keys&) -> std::unique_ptr<BTNode> {
                                       return std::make_unique<BTWaitAction>();
                                     }}};
  for (const Kind& kind : kKinds)
    if (kind.type == type) return kind.read(keys);
  return nullptr;
}

void readChildren(const Json& list, BTNode& parent, std::vector<ContentError>& errors);

std::unique_ptr<BTNode> readNode(const Json& json, std::vector<ContentError>& errors) {
  const std::string& type = json["Type"].string();
  std::unique_ptr<BTNode> node;
  if (type == "Sequence") node = std::make_unique<BTSequence>();
  if (type == "Selector") node = std::make_unique<BTSelector>();
  if (!node) return readLeaf(type, Keys(json, errors));
  readChildren(json["Node"], *node, errors);
  return node;
}

void readChildren(const Json& list, BTNode& parent, std::vector<ContentError>& errors) {
  if (!list.isNull() && !list.isArray()) errors.push_back({list.line(), "\"Node\" is no list"});
  for (const Json& entry : list.items())
    for (const auto& [name, json] : entry.members())
      if (auto node = readNode(json, errors)) {
        node->Name = name;
        parent.AddChild(std::move(node));
      }
}

}  // namespace

TreeFile readTree(const Json& json, std::vector<ContentError>& errors) {
  TreeFile file;
  const Json& settings = json["Root"];
  if (settings.size() == 0) {
    errors.push_back({json.line(), "there is no \"Root\""});
    return file;
  }
  const size_t before = errors.size();
  const Keys keys(settings, errors);
  file.targetOnStart = keys.strict<BTBase::eTargetOnStart>("TargetOnStart", false);
  file.attackImpossibleTime = keys.number("AttackImpossibleTime");
  file.attackImpossibleTimeMin = keys.number("AttackImpossibleTimeMin");
  file.attackImpossibleTimeMax = keys.number("AttackImpossibleTimeMax");

  const std::vector<std::string> aggro = split(keys.text("CheckAggro"), ',');
  const auto part = [&](size_t i, float otherwise) {
    const auto value = i < aggro.size() ? parseNumber(aggro[i]) : std::nullopt;
    if (i < aggro.size() && !value) keys.fail("CheckAggro", format("\"{0}\" is no number", aggro[i]));
    return value ? static_cast<float>(*value) : otherwise;
  };
  file.CheckAggro = aggro[0] == "true";
  file.AggroHpPercentage = part(1, 60) / 100;
  file.AggroEndTime = part(2, 3);

  auto root = std::make_unique<BTRoot>();
  root->Name = "Root";
  readChildren(settings["Node"], *root, errors);
  if (errors.size() == before) file.root = std::move(root);
  return file;
}
