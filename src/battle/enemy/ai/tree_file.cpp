/*
 * Builds the nodes of a behaviour tree from parsed JSON and gathers errors and slips on the way.
 * readTree takes the settings and children of "Root"; from there readChildren and readNode call
 * each other down the nested "Node" lists, with one Keys for each JSON object. Reading goes on
 * behind a bad value, so one pass can tell several mistakes, but the finished root is handed over
 * only when no error was found at any depth.
 */
#include "battle/enemy/ai/tree_file.h"

#include "battle/enemy/ai/BTCondition.h"
#include "battle/enemy/ai/leaves.h"

namespace {

// Reads the keys of one node. Names that must be right are errors when they aren't, the others count as None.
class Keys {
 public:
  Keys(const Json& json, TreeFile& file) : json_(json), file_(file) {}
  // Whatever key was never asked for is told here, so a reader must ask for all its keys while
  // this object lives, even for those it has no use for. With "CoolTim" written for "CoolTime",
  // the node gets 0 and the slip names "CoolTim" with its line.
  ~Keys() {
    for (const auto& [key, value] : json_.members())
      if (std::find(asked_.begin(), asked_.end(), key) == asked_.end())
        file_.slips.push_back({value.line(), fillIn("nobody reads the key \"{0}\" here", key)});
  }

  // A number comes back as its text, so 3 and "3" read alike. A missing key gives an empty text
  // without a word; other kinds of value are a slip and read as empty, too.
  std::string text(const char* key) {
    const Json& value = ask(key);
    if (value.isText() || value.isNumber()) return value.text();
    if (!value.isNull()) slip(key, fillIn("\"{0}\" needs a text or a number", key));
    return {};
  }
  bool flag(const char* key) {
    const std::string written = text(key);
    if (!written.empty() && written != "true" && written != "false")
      slip(key, fillIn("\"{0}\" is \"true\" or \"false\"", key));
    return written == "true";
  }
  // A missing number is 0, and the caller can't tell it from a written 0. A malformed one is an
  // error and spoils the file.
  float number(const char* key) {
    const std::string written = text(key);
    if (written.empty()) return 0;
    if (const auto value = parseNumber(written)) return static_cast<float>(*value);
    fail(key, fillIn("\"{0}\" is no number", written));
    return 0;
  }

  template <class E>
  E loose(const char* key) {
    return named<E>(key, text(key));
  }
  // Takes the name apart from its key, for keys that hold several names. An unknown name is a slip
  // and becomes E{}; an empty one becomes E{} silently.
  template <class E>
  E named(const char* key, std::string_view written) {
    const auto member = enumValue<E>(written);
    if (!member && !written.empty()) slip(key, unknown(key, written));
    return member.value_or(E{});
  }
  // Tries the member's name first, then a whole number, which is cast as it stands: "Func" may be
  // "SetTargetToPlayer" or 1. Without isNeeded only an absent or empty value is excused; a
  // misspelt one is still an error.
  template <class E>
  E strict(const char* key, bool isNeeded = true) {
    const std::string written = text(key);
    if (written.empty() && !isNeeded) return E{};
    if (const auto member = enumValue<E>(written)) return *member;
    if (const auto value = parseInt32(written)) return static_cast<E>(*value);
    fail(key, written.empty() ? fillIn("\"{0}\" is missing", key) : unknown(key, written));
    return E{};
  }

  void readChildren(BTNode& parent);

  void fail(const char* key, std::string what) { file_.errors.push_back({lineOf(key), std::move(what)}); }
  void slip(const char* key, std::string what) { file_.slips.push_back({lineOf(key), std::move(what)}); }

 private:
  const Json& ask(const char* key) {
    asked_.emplace_back(key);
    return json_[key];
  }
  // A missing key has no line of its own, so the line of the object around it is told.
  int32_t lineOf(const char* key) const {
    const Json* where = json_.find(key);
    return where ? where->line() : json_.line();
  }
  static std::string unknown(const char* key, std::string_view written) {
    return fillIn("no \"{0}\" is called \"{1}\"", key, written);
  }

  const Json& json_;
  TreeFile& file_;
  // These are views, not copies: a key that is asked for must outlive this object, as string
  // literals do. "Type" is read by readNode before there are any Keys, and "note" by nobody, so
  // both count as asked from the start.
  std::vector<std::string_view> asked_{"Type", "note"};
};

// --- Each kind of node

template <class Composite>
std::unique_ptr<BTNode> readComposite(Keys& keys) {
  auto node = std::make_unique<Composite>();
  keys.readChildren(*node);
  return node;
}

std::unique_ptr<BTNode> readAction(Keys& keys) {
  auto node = std::make_unique<BTAction>();
  node->mActionCommand = keys.strict<eActionCommand>("Command");
  node->mParam.Direction = keys.loose<eDirection>("Direction");
  node->mParam.minValue = keys.number("MinValue");
  node->mParam.maxValue = keys.number("MaxValue");
  node->mParam.distCommand = keys.strict<eActionCommand>("DistCommand", false);
  node->mParam.posByTargetDir = keys.flag("PosByTargetDir");
  // This key wants a number, unlike the flags: anything but 0 is true, and the text "true" would
  // be an error.
  node->mParam.LookAtByRotate = keys.number("LookAtByRotation") != 0;
  return node;
}

std::unique_ptr<BTNode> readRemoveAction(Keys& keys) {
  auto node = std::make_unique<BTRemoveAction>();
  node->actionCommand = keys.strict<eActionCommand>("Command");
  return node;
}

std::unique_ptr<BTNode> readHangingAround(Keys& keys) {
  auto node = std::make_unique<BTHangingAround>();
  node->m_param.minDuration = keys.number("MinDuration");
  node->m_param.maxDuration = keys.number("MaxDuration");
  node->m_param.distActionCommand = keys.strict<eActionCommand>("DistCommand", false);
  node->m_param.randomCheckDist = keys.flag("RandomCheckDist");
  node->m_param.turn = keys.flag("Turn");
  // Names are parted by commas, and spaces around them don't matter. A misspelt one still adds an
  // entry, the zero value of eDirection, beside its slip.
  if (const std::string names = keys.text("Direction"); !names.empty())
    for (const std::string& name : split(names, ','))
      node->m_param.directions.push_back(keys.named<eDirection>("Direction", trimmed(name)));
  return node;
}

std::unique_ptr<BTNode> readCallFunc(Keys& keys) {
  auto node = std::make_unique<BTCallFunc>();
  node->m_eCallFunc = keys.strict<BTCallFunc::eOwnerCallFunc>("Func");
  return node;
}

std::unique_ptr<BTNode> readCoolTime(Keys& keys) {
  auto node = std::make_unique<BTCoolTime>();
  node->m_coolTime = keys.number("CoolTime");
  return node;
}

std::unique_ptr<BTNode> readInput(Keys& keys) {
  auto node = std::make_unique<BTInput>();
  node->mDirection = keys.loose<eDirection>("Direction");
  node->mButton = keys.loose<BTInput::eButtonType>("Button");
  node->mbRepeat = keys.flag("Repeat");
  node->mWaitTime = keys.number("WaitTime");
  for (const auto& [key, name] :
       {std::pair("WaitAni", &node->mWaitAni), std::pair("WaitCutFrame", &node->mWaitCutFrame)}) {
    *name = keys.text(key);
    // The node keeps the text itself; the result is dropped, as only the slip for an unknown
    // animation is wanted.
    keys.named<eAnimation>(key, *name);
  }
  node->mHeighest = keys.number("Highest");
  node->mMinChargeTime = keys.number("MinChargeTime");
  node->mMaxChargeTime = keys.number("MaxChargeTime");
  return node;
}

// A value that can't suit its question would fail for ever, and nobody would see why.
void checkValue(const BTCondition& node, Keys& keys) {
  using Kind = BTCondition::Kind;
  const std::string question = enumName(node.m_eOwnerRefValue);
  // These are slips, so the node is built all the same and the file can still load.
  if (!BTCondition::Suits(BTCondition::ValueOf(node.m_eOwnerRefValue), node.m_value))
    keys.slip("Value", fillIn("\"{0}\" is no value for {1}", node.m_value, question));
  const Kind param = BTCondition::ParamOf(node.m_eOwnerRefValue);
  if (!BTCondition::Suits(param, node.m_param))
    keys.slip("Param", fillIn("\"{0}\" is no \"Param\" for {1}", node.m_param, question));
  if (BTCondition::IsCompared(node.m_eOwnerRefValue) && node.m_eCompareType == eCompareType::None)
    keys.slip("Compare", fillIn("{0} needs a \"Compare\"", question));
}

std::unique_ptr<BTNode> readCondition(Keys& keys) {
  auto node = std::make_unique<BTCondition>();
  node->m_eOwnerRefValue = keys.strict<BTCondition::eOwnerReferenceValue>("Reference");
  node->m_eCompareType = keys.strict<eCompareType>("Compare", false);
  node->m_value = keys.text("Value");
  node->m_param = keys.text("Param");
  checkValue(*node, keys);
  return node;
}

std::unique_ptr<BTNode> readWaitAction(Keys& keys) {
  // The node has no place for the command. It is asked for so that the key counts as read and a
  // misspelt name is told.
  keys.loose<eActionCommand>("Command");
  return std::make_unique<BTWaitAction>();
}

std::unique_ptr<BTNode> readNode(const Json& json, TreeFile& file) {
  using enum BTNode::eBTType;
  struct Kind {
    BTNode::eBTType type;
    std::unique_ptr<BTNode> (*read)(Keys&);
  };
  // A type needs a row here to be read. Root, Attack and Wait have none, so such nodes end in the
  // slip below.
  static constexpr Kind kKinds[] = {{Sequence, readComposite<BTSequence>},
                                    {Selector, readComposite<BTSelector>},
                                    {Condition, readCondition},
                                    {Action, readAction},
                                    {RemoveAction, readRemoveAction},
                                    {HangingAround, readHangingAround},
                                    {CallFunc, readCallFunc},
                                    {CoolTime, readCoolTime},
                                    {Input, readInput},
                                    {WaitAction, readWaitAction}};
  const std::string& type = json["Type"].string();
  for (const Kind& kind : kKinds) {
    if (enumMember(kind.type) != type) continue;
    Keys keys(json, file);
    return kind.read(keys);
  }
  file.slips.push_back({json.line(), fillIn("there is no node of the type \"{0}\"", type)});
  // The caller leaves this node out, and its children with it; mistakes inside them aren't told.
  return nullptr;
}

// Each entry of the list is an object whose keys are node names, as in [{"Walk": {...}}, {"Rest":
// {...}}]. An entry with several names adds a child for each of them.
void Keys::readChildren(BTNode& parent) {
  const Json& list = ask("Node");
  if (!list.isNull() && !list.isArray()) fail("Node", "\"Node\" is no list");
  for (const Json& entry : list.items()) {
    if (!entry.isObject()) file_.errors.push_back({entry.line(), "a node has a name: {\"Walk\": {...}}"});
    for (const auto& [name, json] : entry.members())
      if (auto node = readNode(json, file_)) {
        node->Name = name;
        parent.AddChild(std::move(node));
      }
  }
}

void readSettings(Keys& keys, TreeFile& file) {
  file.targetOnStart = keys.strict<BTBase::eTargetOnStart>("TargetOnStart", false);
  file.attackImpossibleTime = keys.number("AttackImpossibleTime");
  file.attackImpossibleTimeMin = keys.number("AttackImpossibleTimeMin");
  file.attackImpossibleTimeMax = keys.number("AttackImpossibleTimeMax");

  // One text holds up to three parts: "true,50,4" switches the check on, at 0.5 of the hp and for
  // 4 seconds. "true" alone leaves 0.6 and 3. The first part is read without a test of the size,
  // so split must give at least one part even for an empty text.
  const std::vector<std::string> aggro = split(keys.text("CheckAggro"), ',');
  const auto part = [&](size_t i, float otherwise) {
    const auto value = i < aggro.size() ? parseNumber(aggro[i]) : std::nullopt;
    if (i < aggro.size() && !value) keys.fail("CheckAggro", fillIn("\"{0}\" is no number", aggro[i]));
    return value ? static_cast<float>(*value) : otherwise;
  };
  file.CheckAggro = aggro[0] == "true";
  file.AggroHpPercentage = part(1, 60) / 100;
  file.AggroEndTime = part(2, 3);
}

}  // namespace

TreeFile readTree(const Json& json) {
  TreeFile file;
  const Json& settings = json["Root"];
  if (!settings.isObject() || settings.size() == 0) {
    file.errors.push_back({json.line(), "there is no \"Root\""});
    return file;
  }
  auto root = std::make_unique<BTRoot>();
  root->Name = "Root";
  {
    // The braces end this object before the return. Its destructor still writes slips into file,
    // and behind the return they could miss the result that was already moved out.
    Keys keys(settings, file);
    // Settings and children share one Keys, or each reading would call the other's keys unread.
    readSettings(keys, file);
    keys.readChildren(*root);
  }
  if (file.errors.empty()) file.root = std::move(root);
  return file;
}
