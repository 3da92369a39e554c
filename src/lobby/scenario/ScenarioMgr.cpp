/*
 * Reads the rows of a story from the tables and opens the screen that tells it. Open fills
 * Scenarios and ScenarioTrems in the current language, picks the screen by the first row, writes
 * the group on the UIValue board and shows the screen. When the story is over, OnPopupEnd releases
 * the battle's camera and calls OnEnd. ConnectStories hands these ways to the battle's code as
 * callbacks, so it must run before a stage tells a story.
 */
#include "lobby/scenario/ScenarioMgr.h"

#include "assets/tables/load_table.h"
#include "battle/cutscene/steps.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/WorldStage.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/platform/Analytics.h"
#include "core/util/texts.h"
#include "lobby/scenario/StoryPlayer.h"
#include "screens/UIValue.h"

// --- The rows of a story

static void setLanguage() { ScenarioMgr::Language = FLocalizeString::Instance()->Language(); }

static std::pair<std::string, std::string> lineOf(const ScenarioTable::String::Param& line) {
  switch (ScenarioMgr::Language) {
// Makes a case for each entry of LANGUAGES, so a new language needs its Name_ and Text_ columns in
// the table, or this doesn't compile.
#define LINE(language, ...) \
  case eLANGUAGE::language: return {line.Name_##language, line.Text_##language};
    LANGUAGES(LINE)
#undef LINE
  }
  return {};
}

static TremParam wordOf(const Scenario_TremTable::Trem::Param& word) {
  switch (ScenarioMgr::Language) {
#define WORD(language, ...) \
  case eLANGUAGE::language: return {word.Group, word.Title_##language, word.Desc_##language};
    LANGUAGES(WORD)
#undef WORD
  }
  return {};
}

static const ScenarioTable::String::Param* findLine(const ScenarioTable& table, const std::string& id) {
  const auto number = parseInt64(id);
  return number ? table.FindString(*number) : nullptr;
}

static ScenarioParam readRow(const ScenarioTable& table, const ScenarioTable::Scenario::Param& stored) {
  // A copy, so the table stays as loaded. In a talk row Value1 is the id of a line and becomes the
  // line's name, with its text in Value2; if there is no such line, both stay as stored.
  ScenarioParam row{stored};
  const auto command = enumValue<eScenarioType>(row.Type);
  if (!command) log::warn("Story {0}, row {1}: there is no command {2}", row.Group, row.Num, row.Type);
  row.Command = command.value_or(eScenarioType::NONE);
  for (std::string* list :
       {&row.Value3, &row.Value4, &row.Value5, &row.Voice, &row.TremIndex, &row.TremLogOnly})
    std::erase(*list, ' ');
  if (!row.IsTalk())
    std::erase(row.Value1, ' ');
  else if (const auto* line = findLine(table, row.Value1))
    std::tie(row.Value1, row.Value2) = lineOf(*line);
  return row;
}

// Both ends of a range count: 100 to 199 holds group 199, but not 200. On failure mScenarioTable
// keeps the table it had, so callers must heed the answer.
bool ScenarioMgr::LoadScenarioByGroupId(int32_t groupId) {
  mScenarioInfoTable = LoadTable<ScenarioInfoTable>("System/Table/ScenarioInfo.asset");
  mScenarioTremTable = LoadTable<Scenario_TremTable>("System/Table/Scenario_Trem.asset");
  const auto* info = mScenarioInfoTable ? mScenarioInfoTable->FindInfo([groupId](const auto& row) {
    return row.MinGroupId <= groupId && groupId <= row.MaxGroupId;
  })
                                        : nullptr;
  if (!info || info->Name.empty()) return false;
  auto table = LoadTable<ScenarioTable>("System/Table/" + info->Name + ".asset");
  if (!table) return false;
  mScenarioTable = std::move(table);  // held, so that the next group needn't load it again
  return true;
}

void ScenarioMgr::InitScenarioScene(int32_t group) {
  // Rows and words are copied in the language set here, so this comes first. A group that can't be
  // loaded leaves both lists empty.
  setLanguage();
  Scenarios.clear();
  ScenarioTrems.clear();
  if (!LoadScenarioByGroupId(group)) return;
  for (const auto& row : mScenarioTable->Scenarios)
    if (row.Group == group) Scenarios.push_back(readRow(*mScenarioTable, row));
  for (const ScenarioParam& row : Scenarios) AddTrems(row.Words());
}

void ScenarioMgr::AddTrems(const std::string& ids) {
  for (const int32_t id : Utility::SplitToInts(ids)) {
    // Ids that are in the list already are passed over.
    const auto* word =
        mScenarioTremTable && !GetScenarioTremParam(id) ? mScenarioTremTable->FindTrem(id) : nullptr;
    if (word) ScenarioTrems.push_back(wordOf(*word));
  }
}

// Pointers from here and from GetScenarioTremParam last until the next InitScenarioScene at most,
// since it clears both lists.
const ScenarioParam* ScenarioMgr::GetScenarioParam(int32_t index) const {
  return index >= 0 && index < std::ssize(Scenarios) ? &Scenarios[static_cast<size_t>(index)] : nullptr;
}

const TremParam* ScenarioMgr::GetScenarioTremParam(int32_t tableID) const {
  const auto found = std::find_if(ScenarioTrems.begin(), ScenarioTrems.end(),
                                  [tableID](const TremParam& word) { return word.Group == tableID; });
  return found == ScenarioTrems.end() ? nullptr : &*found;
}

// May load another group's table but leaves Scenarios alone, so a story that is being told keeps
// its rows. Rows of other types than the two named here give an empty text.
std::string ScenarioMgr::GetText(int32_t groupId, int32_t num) {
  setLanguage();
  if (!LoadScenarioByGroupId(groupId)) return "";
  const auto* row = mScenarioTable->FindScenario(
      [=](const auto& scenario) { return scenario.Group == groupId && scenario.Num == num; });
  if (!row || (row->Type != "CHAR_TALK" && row->Type != "CHAR_TALK_S")) return "";
  const auto* line = findLine(*mScenarioTable, row->Value1);
  return line ? lineOf(*line).second : "";
}

// --- Telling it

enum StoryKind : int32_t { kNovel = 0, kChat = 1, kCinema = 2 };
// In the order of StoryKind, which is the index: a first row SHOW with Pos 1 gives
// StoryCommunicationPopup.
static constexpr const char* kScreens[] = {"StroyPopup", "StoryCommunicationPopup", "BookCardCinemaPopup"};

static std::optional<StoryKind> kindOf(const std::vector<ScenarioParam>& rows) {
  if (rows.empty() || rows.front().Command != eScenarioType::SHOW) return std::nullopt;
  const int32_t kind = toInt(rows.front().Pos);
  return kind >= kNovel && kind <= kCinema ? std::optional(static_cast<StoryKind>(kind)) : std::nullopt;
}

static void writeBoard(StoryKind kind, int32_t group) {
  UIValue& board = *UIValue::Instance();
  if (kind != kCinema) return board.SetValue<EParamType::StroyID>(group);
  board.SetValue<EParamType::ScenarioGroupID>(group);
  if (!World::Instance()) board.SetValue<EParamType::SkipCinemaPictureMode>(true);
}

static void report(StoryKind kind, int32_t group) {
  const World* world = World::Instance();
  // Cinemas aren't logged, nor are stories outside a stage of the type New.
  if (kind == kCinema || !world || world->StageInfoType != World::eStageInfoType::New) return;
  Analytics::Instance().LogEvent(kind == kNovel ? "WatchStory" : "WatchCommunication",
                                 {{"StageId", -1}, {"StoryId", group}});
}

// The picture of the battle is of no use until the story has laid its own over it, or wants to see it.
static Routine restCamera(Ref<InGameCamera> camera) {
  // The destructor gives the camera back, both after the half second and when OnPopupEnd stops the
  // routine sooner.
  struct Rest {
    Ref<InGameCamera> camera;
    explicit Rest(InGameCamera* resting) : camera(resting) { camera->EnableCamera(false); }
    ~Rest() {
      if (camera) camera->EnableCamera(true);
    }
  };
  constexpr float kUntilCovered = 0.5f;
  if (!camera->MainCamera || !camera->MainCamera->enabled()) co_return;  // a battle that is over stays dark
  const Rest rest(camera);
  co_await seconds(kUntilCovered);
}

static Routine endInNextFrame() {
  co_await nextFrame();
  ScenarioMgr::Instance()->OnPopupEnd(false);
}

bool ScenarioMgr::Open(int32_t group, const Callback<void()>& endCallback, ActiveVisualNovel* step) {
  InitScenarioScene(group);
  FManager* manager = FManager::Current();
  const auto kind = kindOf(Scenarios);
  auto* player = manager && kind ? dynamic_cast<StoryPlayer*>(manager->GetUI(kScreens[*kind])) : nullptr;
  if (player) player->Prepare(step);  // the end of the story before still is its caller's
  // Without a callback OnEnd stays what it was.
  if (endCallback) OnEnd = endCallback;
  if (!player) {
    // Who waits for the end must not be called back while it still asks.
    if (manager && endCallback) manager->start(endInNextFrame());
    return false;
  }
  // The board is filled before ShowUI, so that the group is there when the screen opens.
  writeBoard(*kind, group);
  report(*kind, group);
  World* world = World::Instance();
  // The camera isn't rested for a step of a cutscene.
  if (world && world->InGameCamera && !step && *kind != kChat)  // a chat shows the hero who listens
    world->restart("story", restCamera(world->InGameCamera));
  manager->ShowUI(kScreens[*kind], *kind != kNovel);
  return true;
}

void ScenarioMgr::OnPopupEnd(bool isInCutScene) {
  if (World* world = World::Instance()) world->stop("story");  // the camera is its owner's again
  // A story within a cutscene doesn't bring the play UI back.
  if (World* world = isInCutScene ? nullptr : World::Instance()) world->ShowGamePlayUI(1, nullptr);
  const Callback<void()> ended = OnEnd;  // it may open the next story
  ended();
}

StoryPlayer* ScenarioMgr::Player() const {
  const FManager* manager = FManager::Current();
  // A screen can be active without telling a story, so both are asked.
  for (const char* screen : kScreens)
    if (auto* player = manager ? manager->GetActiveUI<StoryPlayer>(screen) : nullptr)
      if (player->IsTelling()) return player;
  return nullptr;
}

// --- For the layers below

void ConnectStories() {
  WorldStage::TellStory = [](int32_t group, Callback<void()> ended) {
    ScenarioMgr::Instance()->Open(group, Callback<void()>::unowned([ended] {
                                    // Comes before `ended`, which may open the next story with an
                                    // OnEnd of its own.
                                    ScenarioMgr::Instance()->InitOnEndAction();
                                    ended();
                                  }));
  };
  ActiveVisualNovel::OpenStory = [](ActiveVisualNovel* step) {
    return ScenarioMgr::Instance()->Open(step->ScenarioGroupID, {}, step);
  };
  ActiveVisualNovel::AdvanceStory = [] {
    if (StoryPlayer* player = ScenarioMgr::Instance()->Player()) player->OnTap();
  };
  UICinematicPopup::GetScenarioText = [](int32_t group, int32_t num) {
    return ScenarioMgr::Instance()->GetText(group, num);
  };
}
