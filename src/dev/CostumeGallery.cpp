/*
 * Puts one hero on each configured place, each with a character record of its own, and lets the
 * buttons alter the record of the chosen one. A change of costume or of battle mode goes through
 * Make, which replaces the whole unit; colours, hair and accessories go through Dress, which
 * applies the record to the body that is there. heroes_ runs parallel to kPlaces and chosen_
 * indexes both, so kPlaces must not be empty. What needs a lobby character asks AtHome, which
 * gives null for a unit of another kind.
 */
#include "dev/CostumeGallery.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/unit/AniEvent.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "requests/NetSession.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICostumeGallery)
SCREEN_LAYOUT(UICostumeGallery, {.scenes = {"CostumeGallery"}})

static const GameTable::Costume::Param* costumeOf(const CharData& character) {
  return Rows().FindCostume(character.EquipCostumeID);
}

void UICostumeGallery::onStarted() {
  NetSession::Instance()->DoInitGame(false);
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  for (const Place& place : kPlaces) {
    // The reference holds only until the next emplace_back, which may move the list.
    Hero& hero = heroes_.emplace_back();
    hero.data = std::make_shared<CharData>();
    // The size is read after the insertion, so the first hero gets number 1, and his weapon below
    // the same.
    hero.data->Init(std::ssize(heroes_), place.character);
    // A character without a table row keeps his entry, though without a unit, so that indices
    // still match kPlaces.
    if (!hero.data->TableData) continue;
    hero.data->EquipCostumeID = hero.data->TableData->InitCostume;
    hero.data->CharAniFlag = ~0;
    hero.weapon = WeaponData(std::ssize(heroes_), hero.data->TableData->InitWeapon);
    account().CharList.push_back(hero.data);
    Make(heroes_.size() - 1);
  }
  // chosen_ is still 0 here, so the first hero becomes the main one.
  LobbyPlayer::Main = AtHome();
}

void UICostumeGallery::onFrame() {
  for (const Touch& touch : input::touches()) {
    // Only the start of a touch counts, so holding or dragging a finger does not tap again.
    const Camera* camera = touch.phase == TouchPhase::Began ? Camera::main() : nullptr;
    if (!camera) continue;
    const Vec3 eye = camera->object()->worldPosition();
    // A point at depth 1 under the finger gives the ray its direction from the eye.
    const Vec3 point = camera->screenToWorld({touch.position.x, touch.position.y, 1});
    const auto hit = physics::ray(eye, point - eye, 50, 1u << toNumber(eLayer::Player));
    // The collider may sit deep in the unit's tree, so the unit is looked for among its parents.
    const auto* unit = hit ? hit->collider->getInParents<Unit>() : nullptr;
    for (size_t i = 0; unit && i < heroes_.size(); ++i)
      if (heroes_[i].unit == unit) Tap(i);
  }
  const Hero& hero = Chosen();
  const auto* costume = costumeOf(*hero.data);
  if (!costume || !hero.unit || !hero.unit->aniEvent) return;
  // CostumeColor counts the table's colours first and the dyes after them: with a ColorCnt of 3, 0
  // to 2 are colours, 3 and 4 are dyes.
  const bool isDyed = hero.data->CostumeColor >= costume->ColorCnt;
  const AniEvent& body = *hero.unit->aniEvent;
  const Animator* face = body.aniFace();
  kState->setText(fillIn("{0}: {1}, {2} {3}, {4}{5}", chosen_ + 1, costume->Model, isDyed ? "dye" : "colour",
                         hero.data->CostumeColor + 1, enumName(body.curAniType),
                         face && face->layerWeight(1) > 0.15f ? ", speaks" : ""));
}

// --- The heroes

void UICostumeGallery::Make(size_t index) {
  Hero& hero = heroes_[index];
  // Compared before the old unit is destroyed, while hero.unit still refers to it; a new lobby
  // player then takes over as Main.
  const bool wasMain = hero.unit && LobbyPlayer::Main == hero.unit;
  if (hero.unit) destroy(hero.unit->object());
  if (hero.fights) {
    hero.unit = MakeFighter(hero);
  } else if (auto* player = GameSupport::CreateLobbyPlayer(hero.data->TableID, hero.data.get())) {
    player->Init(eAnimation::Idle01);
    if (wasMain) LobbyPlayer::Main = player;
    hero.unit = player;
  }
  SceneObject* place = kPlaces[index].place;
  if (hero.unit) hero.unit->object()->setPlace(place->worldPosition(), place->worldRotation(), {1, 1, 1});
}

Unit* UICostumeGallery::MakeFighter(Hero& hero) const {
  // Builds the battle model from the same record as the lobby one, so costume and colour survive
  // the switch. Unlike the lobby path it also hands over the weapon.
  const std::string& model = hero.data->TableData->Model;
  auto* unit = ResourceMgr::CreateFromAssetBundle<Unit>("unit", fillIn("Unit/{0}_G", model));
  // Without a costumeUnit there is nothing to dress, and the unit is returned as it was loaded.
  if (!unit || !unit->costumeUnit) return unit;
  unit->costumeUnit->InitCostumeChar(hero.data.get());
  unit->folder = Utility::GetFolderFromPath(model);
  unit->Init(hero.data->TableID, eCharacterType::Character, "");
  unit->costumeUnit->SetCostume(hero.data.get(), &hero.weapon, nullptr);
  unit->GetBones();
  unit->Activate();
  unit->PlayAniImmediate(eAnimation::Idle01);
  return unit;
}

void UICostumeGallery::Dress() {
  // Keeps the unit and only has its body read the record again; without a unit or a body the
  // change stays in the record until the next Make.
  const Unit* unit = Chosen().unit;
  if (unit && unit->costumeUnit && unit->costumeUnit->CostumeBody)
    unit->costumeUnit->CostumeBody->InitCostumeBody(*Chosen().data);
}

// --- What changes

void UICostumeGallery::OnClick_Next() { chosen_ = (chosen_ + 1) % heroes_.size(); }

void UICostumeGallery::OnClick_Costume() {
  // Steps through the costumes of this character in table order, starting behind the one worn and
  // wrapping round. If his rows are 4, 5 and 6, then 5 leads to 6, and 6 finds nothing behind it
  // and leads back to 4. A sole costume leads to itself.
  CharData& character = *Chosen().data;
  const auto& rows = Rows().Costumes.rows();
  const auto own = std::find_if(rows.begin(), rows.end(),
                                [&](const auto& row) { return row.ID == character.EquipCostumeID; });
  // Matches rows of the same character, the one worn included.
  const auto isOthers = [&](const auto& row) { return row.CharacterID == character.TableID; };
  auto next = own == rows.end() ? own : std::find_if(own + 1, rows.end(), isOthers);
  if (next == rows.end()) next = std::find_if(rows.begin(), rows.end(), isOthers);
  if (next == rows.end()) return;
  character.EquipCostumeID = next->ID;
  Make(chosen_);
  LobbyPlayer* player = AtHome();
  // A fighter has no lobby pose, so for him the new costume is the whole change.
  if (!player) return;
  // Remembered so that the next Tap leads him out of the pose and back to Idle01.
  Chosen().poses = true;
  player->Init(eAnimation::None);
  player->PlayAni(eAnimation::Lobby_Costume, 0, eFaceAnimation::Costume, 0);
}

void UICostumeGallery::OnClick_Color() {
  using Colors = std::vector<Color>;
  static const std::array<Colors, 2> kDyes = {
      Colors{{.16f, .52f, .44f}, {.98f, .74f, .62f}, {.24f, .20f, .34f}},
      Colors{{.92f, .42f, .56f}, {.98f, .95f, .90f}, {.44f, .20f, .36f}}};
  CharData& character = *Chosen().data;
  const auto* costume = costumeOf(character);
  if (!costume) return;
  // Colours and dyes form one cycle: with a ColorCnt of 3 there are five steps, where 3 and 4 give
  // dye 0 and 1, and the step back to 0 gives -3, which means no dye.
  character.CostumeColor = (character.CostumeColor + 1) % (costume->ColorCnt + std::ssize(kDyes));
  const int32_t dye = character.CostumeColor - costume->ColorCnt;
  // A fresh record each time, so the colours of a former dye do not linger when a plain colour
  // follows.
  character.DyeingData = std::make_shared<DyeingData>();
  if (dye >= 0) character.DyeingData->PartsColorList = kDyes[static_cast<size_t>(dye)];
  Dress();
}

void UICostumeGallery::Change(eCostumeStateFlag flag) {
  CharData& character = *Chosen().data;
  // Each press turns the flag over; the state lives in the record, so a unit made later from it
  // has it too.
  character.IsOnCostumeStateFlag(flag) ? character.DoOffCostumeStateFlag(flag)
                                       : character.DoOnCostumeStateFlag(flag);
  Dress();
}
void UICostumeGallery::OnClick_Hair() { Change(eCostumeStateFlag::CSF_HAIR); }
void UICostumeGallery::OnClick_Accessories() { Change(eCostumeStateFlag::CSF_ATTACH_1); }

void UICostumeGallery::OnClick_Battle() {
  // The flag must change before Make, which reads it to decide which kind of unit to build.
  Chosen().fights = !Chosen().fights;
  Make(chosen_);
}

// --- What it does

void UICostumeGallery::Tap(size_t index) {
  chosen_ = index;
  LobbyPlayer* player = AtHome();
  if (!player) return;
  // The exchange clears the mark, so only the first tap after a change of costume resets the
  // motion; later taps just touch.
  if (std::exchange(Chosen().poses, false)) player->Init(eAnimation::Idle01);
  player->Touch();
}

void UICostumeGallery::OnClick_Turn() {
  for (const Hero& hero : heroes_)
    if (hero.unit) hero.unit->object()->turn({0, 90, 0});
}

void UICostumeGallery::OnClick_Greet() {
  LobbyPlayer* player = AtHome();
  if (!player) return;
  // He is made the main one before his entrance starts.
  LobbyPlayer::Main = player;
  player->EnterAnimation();
}

void UICostumeGallery::OnClick_Speak() {
  // Needs only the table id, so it works for a fighter as well.
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::Greetings, Chosen().data->TableID, -1);
}
