/*
 * Checks the rules of the packer for content, one small table of cases per rule. A case is put
 * into a JSON frame, written as a file and packed, and the whole text of problems is compared; an
 * empty fault means that the content passes. The frames break their lines on purpose, so that the
 * number in a fault proves which line is blamed. Files that a test writes itself stay for all its
 * cases, while the file under test is erased after each one.
 */
#include "packing.h"

namespace engine {
namespace {

class PackingRules : public Packing {
 protected:
  // What is told of one file, beside what else lies there.
  void expectFault(const std::string& file, const std::string& text, const std::string& fault) {
    write(file, text);
    EXPECT_EQ(problems(), fault.empty() ? "" : "content/" + file + ":" + fault + "\n") << text;
    // Several tests use different file names in turn, and a file left over would bring its own
    // problem into the next comparison.
    erase(file);
  }
};

// Layer 14 is called Floor, 13 Wall, 16 EnvObject and 20 Wall_Inside in the faults. A thickness of
// 2 passes and 1.9 doesn't, so the limit itself is allowed. A tag may go on after the name of its
// layer, as Wall_Barricade does, and a body with a RigidBody on the layer Wall needs neither that
// tag nor a box.
TEST_F(PackingRules, TellWhereCollidersCantBe) {
  const std::pair<std::string, std::string> cases[] = {
      {R"("layer": 14, "tag": "Floor", "components": [{"class": "BoxCollider", "size": [9, 2, 9]}])", ""},
      {R"("layer": 14, "components": [{"class": "BoxCollider", "size": [9, 2, 9]}])",
       "2: what lies on the layer Floor has that tag"},
      {R"("layer": 14, "tag": "Floor", "components": [{"class": "BoxCollider", "size": [9, 1.9, 9]}])",
       "2: floors are at least 2 m thick, or fast ones fall through"},
      {R"("layer": 14, "tag": "Floor", "components": [{"class": "CapsuleCollider"}])",
       "2: floors and walls are boxes"},
      {R"("layer": 13, "tag": "Wall", "components": [{"class": "BoxCollider"}])", ""},
      {R"("layer": 13, "tag": "Wall_Barricade", "components": [{"class": "BoxCollider"}])", ""},
      {R"("layer": 13, "tag": "Floor", "components": [{"class": "BoxCollider"}])",
       "2: what lies on the layer Wall has that tag"},
      {R"("layer": 13, "components": [{"class": "RigidBody"}, {"class": "CapsuleCollider"}])", ""},
      {R"("layer": 12, "components": [{"class": "BoxCollider", "trigger": true}])", ""},
      {R"("layer": 16, "components": [{"class": "BoxCollider", "trigger": true}])",
       "2: a trigger can't lie on the layer EnvObject"},
      {R"("layer": 20, "components": [{"class": "RigidBody"}, {"class": "BoxCollider", "trigger": true}])",
       "2: a trigger can't lie on the layer Wall_Inside"},
      {R"("template": "Area", "layer": 16)", "2: a trigger can't lie on the layer EnvObject"},
      {R"("template": "Ground", "scale": [1, 0.5, 1])",
       "2: floors are at least 2 m thick, or fast ones fall through"}};
  // Zone names no layer, so the one of the root above it counts. With 12 the template passes by
  // itself; a case that sets 16 on its instance is blamed at the line of that instance, not here.
  write("background/Area.template.json",
        R"({"name": "Area", "layer": 12, "children": [{"name": "Zone", "components": [)"
        R"({"class": "BoxCollider", "trigger": true}]}]})");
  // Scale counts for the thickness: 3 m pass here, but the case that places Ground with a scale of
  // 0.5 in height gets 1.5 m and a fault.
  write("background/Ground.template.json",
        R"({"name": "Ground", "children": [{"name": "Floor", "layer": 14, "tag": "Floor", "components": [)"
        R"({"class": "BoxCollider", "size": [9, 3, 9]}]}]})");
  for (const auto& [object, fault] : cases)
    expectFault("background/Pier.template.json",
                "{\"name\": \"Pier\", \"children\": [\n{\"name\": \"It\", " + object + "}]}", fault);

  // The same limit holds for stage texts. This floor starts at -1 and is 1 high, so it is too
  // thin. The test looks for a part of the text only, as the stage may be told of for more than
  // that.
  write("background/Pier.stage.txt", "stage\n solid floor 0 -1 0 9 1 9\n box 0 -1 0 9 1 9");
  EXPECT_NE(problems().find("Pier.stage.txt: floors are at least 2 m thick"), std::string::npos);
}

TEST_F(PackingRules, TellWhatScenesLack) {
  // A camera that names its layers, here only layer 5, is in order beside a main camera. What is
  // tested is whether the main one limits itself as well.
  const std::string screens = R"({"name": "UI", "components": [{"class": "Camera", "layers": [5]}]})";
  const std::string unit = R"({"name": "Ann", "layer": 8, "components": [{"class": "RigidBody"}]})";
  const std::string main = R"({"name": "View", "tag": "MainCamera", "components": [{"class": "Camera")";
  const std::pair<std::string, std::string> cases[] = {
      {unit, "2: units do nothing without a camera with the tag \"MainCamera\""},
      {main + "}]},\n" + unit, ""},
      {main + "}]},\n" + screens, "2: a camera needs its \"layers\", or it draws the interface once more"},
      {main + ", \"layers\": [0]}]},\n" + screens, ""}};
  for (const auto& [objects, fault] : cases)
    expectFault("ui/Pier.scene.json", "{\"objects\": [\n" + objects + "]}", fault);
}

// One look in the folder is enough to make the packer ask for the look the game needs. The fault
// names the folder, since there is no file to blame. Tests that write no shader folder aren't
// asked for it.
TEST_F(PackingRules, KnowWhatTheGameLoadsByName) {
  write("shader/Ghost.look.json", R"({"draw": "figure"})");
  EXPECT_EQ(
      problems(),
      "content/shader: lacks the look \"fx_ondrel_evasion_skill\", which the game loads by that name\n");
  write("shader/fx_ondrel_evasion_skill.look.json", R"({"draw": "figure"})");
  EXPECT_EQ(problems(), "");
}

TEST_F(PackingRules, KnowWhatIsLookedUpInModels) {
  // The leading space stands where a line number would be: this fault is about the file as a
  // whole.
  const std::string fault =
      " a projectile has its RigidBody on top, its BoxCollider on the child \"main\", and scale 1";
  // The child text begins with the quoted name and may go on with further fields, so that one
  // frame serves for a wrong name, a wrong scale and a good projectile.
  const auto projectile = [](const std::string& child) {
    return R"({"name": "Bolt", "components": [{"class": "RigidBody"}], "children": [{"name": )" + child +
           "}]}";
  };
  expectFault("projectile/Bolt.template.json",
              projectile(R"("main", "components": [{"class": "BoxCollider"}])"), "");
  // Names are compared with their case: "Main" is not "main".
  expectFault("projectile/Bolt.template.json",
              projectile(R"("Main", "components": [{"class": "BoxCollider"}])"), fault);
  expectFault("projectile/Bolt.template.json",
              projectile(R"("main", "scale": [2, 2, 2], "components": [{"class": "BoxCollider"}])"), fault);

  // Other rules may have something to say about so bare a hero, hence the search for one line
  // instead of a comparison of everything.
  write("unit/Velsa_G.template.json", R"({"name": "Velsa_G", "children": [{"name": "root"}]})");
  EXPECT_NE(problems().find("content/unit/Velsa_G.template.json: a hero has a bone \"Bip001 Head\"\n"),
            std::string::npos);
}

// Costume, weapon and hair are checked against each other. Coat has only the bone "root", so it
// lacks the head and offers nothing to hang Sword on. Wig names one collider, itself by ".", while
// Coat lists none, which gives the 1 and the 0 in the last fault.
TEST_F(PackingRules, KnowWhatHangsOnCostumes) {
  write("item/Coat.template.json",
        R"({"name": "Coat", "components": [{"class": "CostumeBody"}], "children": [{"name": "root"}]})");
  write("item/Sword.template.json",
        R"({"name": "Sword", "components": [{"class": "AttachObject", "kBoneName": "Bip001 Prop3"}]})");
  write(
      "item/Wig.template.json",
      R"({"name": "Wig", "components": [{"class": "SpringBones", "colliders": ["."]}, {"class": "SpringCollider"}]})");
  // This row brings Coat and Wig together; neither template names the other.
  write("system/Game.table/Costume.json", R"([{"ID": 1, "Model": "Coat", "HairModel": "Wig"}])");
  // The text is kept because each call of problems() packs the folder once more.
  const std::string faults = problems();
  for (const char* fault : {"Coat.template.json: a hero has a bone \"Bip001 Head\"\n",
                            "Sword.template.json: no costume has a bone \"Bip001 Prop3\" to hang it on\n",
                            "Wig.template.json: keeps clear of 1 balls, but Coat lists 0\n"})
    EXPECT_NE(faults.find(fault), std::string::npos) << faults;
}

// A box that isn't a trigger passes when it is switched off. The last case differs from the first
// only by its center, so the center alone brings the fault about the floor.
TEST_F(PackingRules, KnowTheAreasOfEffects) {
  const std::pair<std::string, std::string> cases[] = {
      {R"("trigger": true, "size": [2, 2, 2])", ""},
      {R"("enabled": false, "size": [2, 2, 2])", ""},
      {R"("size": [2, 2, 2])", "the area of an effect is a trigger, or switched off"},
      {R"("trigger": true, "center": [0, 1, 0], "size": [2, 2, 2])",
       "the area of an effect reaches below the floor"}};
  for (const auto& [box, fault] : cases)
    expectFault("effect/Floor.template.json",
                "{\"name\": \"Floor\", \"components\":\n[{\"class\": \"BoxCollider\", " + box + "}]}",
                fault.empty() ? "" : "1: " + fault);
}

// Paths start at the object with the player. A camera clip must lead to an object with a
// VirtualCamera, which Eye has and Lamp hasn't. An activation track without an object passes.
TEST_F(PackingRules, FollowWhatTimelinesName) {
  const std::pair<std::string, std::string> cases[] = {
      {R"("Activation", "object": "Lamp", "clips": [{"length": 1}])", ""},
      {R"("Activation", "object": "Lmap", "clips": [{"length": 1}])", "\"Lmap\" leads to no object"},
      {R"("Activation", "name": "Activation Track", "clips": [{"length": 1}])", ""},
      {R"("Camera", "clips": [{"object": "Eye"}])", ""},
      {R"("Camera", "clips": [{"object": "Lamp"}])", "\"Lamp\" leads to no VirtualCamera"},
      {R"("Animation", "object": ".", "clips": [{"clip": "Swings"}])", ""},
      {R"("Animation", "object": "Eye", "clips": [{"clip": "Swings"}])",
       "Swings: \"Lamp\" leads to no object"}};
  // The path in a clip starts at the object its track animates. From "." it finds the child Lamp,
  // but from Eye there is nothing below, so the same clip is told of in the last case.
  write("director/Swings.clip.json",
        R"({"length": 1, "tracks": [{"path": "Lamp", "property": "_Emission_power", "keys": [[0, 1]]}]})");
  for (const auto& [track, fault] : cases) {
    // The timeline is written over for each case and before the template, because expectFault
    // packs at once and erases only the template.
    write("director/Start.timeline.json", R"({"length": 2, "tracks": [{"kind": )" + track + "}]}");
    expectFault("director/Start.template.json",
                "{\"name\": \"Start\",\n\"components\": [{\"class\": \"TimelinePlayer\", \"timeline\": "
                "\"Start\"}], \"children\": [{\"name\": \"Lamp\"}, {\"name\": \"Eye\", \"components\": "
                "[{\"class\": \"VirtualCamera\"}]}]}",
                fault.empty() ? "" : "1: Start, track \"\": " + fault);
  }
}

// A timeline that holds its last picture never reports an end, so a character can't use it as a
// winning scene. Both columns of the row name Win, but the fault is expected once.
TEST_F(PackingRules, LetNobodyWaitForACutSceneWithoutAnEnd) {
  write("director/Win.template.json",
        R"({"name": "Win", "components": [{"class": "TimelinePlayer", "timeline": "Win"}]})");
  for (const char* wrap : {"None", "Hold"}) {
    write("director/Win.timeline.json", fillIn(R"({"length": 2, "wrap": "{0}"})", wrap));
    // One side has to be a std::string, or the comparison would be of two pointers and not of
    // their letters.
    const bool ends = wrap == std::string("None");
    expectFault("system/Game.table/Character.json", R"([{"ID": 1, "WinDrt_01": "Win", "WinDrt_02": "Win"}])",
                ends ? "" : "1: \"director:Win\" never ends by itself");
  }
}

// A cast entry finds its track by kind and number: {} means "Activation Track", and trackNumber
// "2" means "Activation Track2". Tracks without a cast and casts without a track are both told.
// The third case adds {} so that the real track is cast and only the missing one remains.
TEST_F(PackingRules, FindEachTrackOfACutSceneItsRole) {
  const std::string track = R"({"kind": "Activation", "name": "Activation Track", "clips": [{"length": 1}]})";
  const std::pair<std::string, std::string> cases[] = {
      {R"("listActivationActorInfo": [{"prefabName": "player"}])", ""},
      {R"("listActivationActorInfo": [])", "Start: nobody is cast for the track \"Activation Track\""},
      {R"("listActivationActorInfo": [{"trackNumber": "2"}, {}])",
       "Start has no track \"Activation Track2\" for its cast"},
      {R"("listActivationActorInfo": [{}], "listAnimationActorInfo": [{}])",
       "Start has no track \"Animation Track\" for its cast"},
      {R"("listActivationActorInfo": [{}], "loopStartTime": 1, "loopEndTime": 2)", ""},
      {R"("listActivationActorInfo": [{}], "loopStartTime": 1, "loopEndTime": 2.5)",
       "Start has no such part to go round in"},
      {R"("listActivationActorInfo": [{}], "loopStartTime": 2, "loopEndTime": 1)",
       "Start has no such part to go round in"},
      {R"("listActivationActorInfo": [{}], "clickStartTime": 3)", "Start is over by then"}};
  // The length of 2 is the measure for the times below: a loop from 1 to 2 may touch the end, 2.5
  // lies behind it, 2 to 1 runs backwards, and a click from 3 on comes too late.
  write("director/Start.timeline.json", R"({"length": 2, "tracks": [)" + track + "]}");
  for (const auto& [fields, fault] : cases)
    expectFault("director/Start.template.json",
                "{\"name\": \"Start\",\n\"components\": [{\"class\": \"TimelinePlayer\", \"timeline\": "
                "\"Start\"}, {\"class\": \"TimelineDirector\", " +
                    fields + "}]}",
                fault.empty() ? "" : "1: " + fault);
}

// An area needs three things: a trigger, a place directly below the manager, and its name in the
// manager's list. "Town/Quay" is a path that leads to the area, but it lies one step too deep and
// counts as unlisted.
TEST_F(PackingRules, LetAPlayerIntoEachAreaOfALevel) {
  const std::string trigger = R"(, {"class": "BoxCollider", "trigger": true})";
  const std::string area = R"({"name": "Quay", "layer": 12, "components": [{"class": "BattleArea"})";
  const auto level = [](const std::string& areas, const std::string& children) {
    return R"({"name": "Level", "components": [{"class": "BattleAreaManager", "kBattleAreaList": [)" + areas +
           "]}], \"children\": [\n" + children + "]}";
  };
  const std::string unlisted = "2: an area lies right below its BattleAreaManager, which lists it";
  const std::pair<std::string, std::string> cases[] = {
      {level("\"Quay\"", area + trigger + "]}"), ""},
      {level("\"Quay\"", area + "]}"), "2: nobody can enter an area without a trigger"},
      {level("", area + trigger + "]}"), unlisted},
      {level("\"Town/Quay\"", R"({"name": "Town", "children": [)" + area + trigger + "]}]}"), unlisted},
      {"{\"name\": \"Place\", \"children\": [\n" + level("", "") + "]}",
       "2: a BattleAreaManager is the top of its level"}};
  for (const auto& [text, fault] : cases) expectFault("background/Level.template.json", text, fault);
}

TEST_F(PackingRules, KnowWhoComesInAWave) {
  // Monster 3 is the only one there is. Both fields of a spawn point are looked up in this table,
  // so GateObjTableId 5 is told of as a missing monster as well.
  write("system/GameClient.table/Monster.json", R"([{"ID": 3}])");
  const std::pair<std::string, std::string> cases[] = {
      {R"("kMonsterID": 3)", ""},
      {R"("kMonsterID": 4)", "2: there is no monster 4"},
      {R"("kMonsterID": 3, "GateObjTableId": 5)", "2: there is no monster 5"}};
  for (const auto& [fields, fault] : cases)
    expectFault("background/Wave.template.json",
                "{\"name\": \"Wave\", \"children\": [\n"
                R"({"name": "A", "components": [{"class": "BattleSpawnPoint", )" +
                    fields + "}]}]}",
                fault);
}

// Misspelt names would otherwise go unnoticed, so types, keys and values are all checked. A list
// such as "Left, Rihgt" is taken apart and only the wrong name is told. An empty DistCommand
// passes, while a Command that isn't there at all is a fault.
TEST_F(PackingRules, TellWhatTreesMisspell) {
  const std::pair<const char*, const char*> cases[] = {
      {R"("Type": "Action", "Command": "Attack01", "DistCommand": "")", ""},
      {R"("Type": "Action", "Command": "Atack01")", "3: no \"Command\" is called \"Atack01\""},
      {R"("Type": "Action")", "2: \"Command\" is missing"},
      {R"("Type": "Acton", "Command": "Attack01")", "2: there is no node of the type \"Acton\""},
      {R"("Type": "Action", "Command": "Wait", "MinVal": 1)", "3: nobody reads the key \"MinVal\" here"},
      {R"("Type": "Action", "Command": "Wait", "PosByTargetDir": true)",
       "3: \"PosByTargetDir\" needs a text or a number"},
      {R"("Type": "HangingAround", "Direction": "Left, Rihgt")", "3: no \"Direction\" is called \"Rihgt\""},
      {R"("Type": "Condition", "Reference": "HasTraget")", "3: no \"Reference\" is called \"HasTraget\""},
      {R"("Type": "Condition", "Reference": "CurHp", "Compare": "Less", "Value": "low")",
       "3: \"low\" is no value for CurHp"},
      {R"("Type": "Condition", "Reference": "InAttackRange", "Compare": "Equal", "Value": "true", "Param": "Bite")",
       "3: \"Bite\" is no \"Param\" for InAttackRange"},
      {R"("Type": "Condition", "Reference": "HasTarget", "Value": "true")",
       "2: HasTarget needs a \"Compare\""}};
  for (const auto& [node, fault] : cases) {
    const std::string text = node;
    const size_t second = text.find(", ");
    expectFault(
        "ai/Bear.json",
        "{\"Root\": {\"Node\": [{\"Roar\": \n{" +
            (second == std::string::npos ? text : text.substr(0, second) + ",\n" + text.substr(second + 2)) +
            "}}]}}",
        fault);
  }
}

// Texts are measured as players see them, in each language and after scaling. A label of its own
// text needs 16 units, one with a key from the string table 18. Cell has 18, so half the scale
// leaves 9 and a fault, unless the instance switches that label off.
TEST_F(PackingRules, TellWhatPlayersCantRead) {
  write(
      "ui/Shapes.atlas/card.svg",
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"><path fill="#fff" d="M0 0h20v20H0z"/></svg>)");
  write("ui/Shapes.atlas/atlas.json", R"({"borders": {"card": 4}})");
  // The Spanish text is the long one: at 18 units it doesn't fit a width of 120 in one line. It
  // then wraps, shrinks to 12 or is cut, depending on multiLine and overflow, and with a width of
  // 300 nothing happens.
  write(
      "system/String.table/String.json",
      R"([{"ID": 7, "Text_KOR": "검", "Text_JPN": "剣", "Text_ENG": "Sword", "Text_CHS": "剑", "Text_CHT": "劍", )"
      R"("Text_ESP": "La espada del farero"}])");
  write(
      "ui/Cell.template.json",
      R"({"name": "Cell", "children": [{"name": "Count", "components": [{"class": "Label", "fontSize": 18}]}]})");
  const auto label = [](const std::string& more, const std::string& beside = "") {
    return R"("components": [{"class": "Label", )" + more + "}" + beside + "]";
  };
  const std::string sword = R"(, {"class": "FLocalizeLabel", "Key": 7})";
  // The numbers agree with the usual contrast ratio of relative luminance: #48568F has about 0.100
  // and #1F2747 about 0.022, so (0.100 + 0.05) / (0.022 + 0.05) gives 2.1, less than the 3 needed.
  // The last card would pass if it were opaque; its alpha of 80 brings the result down to 1.7.
  const auto onCard = [&](const std::string& card, const std::string& text) {
    return R"("components": [{"class": "Sprite", "atlas": "Shapes", "spriteName": "card", "color": ")" +
           card + R"("}], "children": [{"name": "Text", )" + label(R"("color": ")" + text + "\"") + "}]";
  };
  // Two lines of 18 units take at least 36, so a distance of 36 is too close and 46 is enough. A
  // distance of 0 isn't a fault.
  const auto neighbours = [&](const std::string& place) {  // the Spanish text has two lines
    return R"("children": [{"name": "A", )" + label(R"("width": 120, "fontSize": 18)", sword) +
           R"(}, {"name": "B", "position": )" + place + ", " +
           label(R"("width": 120, "fontSize": 18)", sword) + "}]";
  };
  const std::pair<std::string, std::string> cases[] = {
      {neighbours("[0, -46]"), ""},
      {neighbours("[0, -36]"), "2: the texts of \"A\" and \"B\" touch in Español"},
      {neighbours("[0, 0]"), ""},  // they take turns
      {label(R"("fontSize": 16)"), ""},
      {label(R"("fontSize": 15)"), "2: the text of \"It\" is 15 units high, 16 at the least"},
      {label(R"("fontSize": 16)", sword), "2: the text of \"It\" is 16 units high, 18 at the least"},
      {label(R"("fontSize": 18, "width": 300)", sword), ""},
      {label(R"("fontSize": 18, "width": 120, "multiLine": false)", sword),
       "2: the text of \"It\" fits in Español at 12 units alone, 16 at the least"},
      {label(R"("fontSize": 18, "width": 120, "multiLine": false, "overflow": "Clamp")", sword),
       "2: the text of \"It\" is cut in Español"},
      {R"("template": "Cell")", ""},
      {R"("template": "Cell", "scale": [0.5, 0.5, 1])",
       "2: the text of \"Count\" is 9 units high, 16 at the least"},
      {R"("template": "Cell", "scale": [0.5, 0.5, 1], "children": [{"name": "Count", "active": false}])", ""},
      {onCard("#1F2747", "#C5CEEA"), ""},
      {onCard("#1F2747", "#48568F"), "2: \"Text\" hardly stands out from its ground: 2.1 of 3"},
      {onCard("#12172C80", "#7F8CB8"),
       "2: \"Text\" hardly stands out from its ground: 1.7 of 3"}};  // the scene shines through
  for (const auto& [object, fault] : cases)
    expectFault("ui/Board.template.json",
                "{\"name\": \"Board\", \"children\": [\n{\"name\": \"It\", " + object + "}]}", fault);
}

}  // namespace
}  // namespace engine
