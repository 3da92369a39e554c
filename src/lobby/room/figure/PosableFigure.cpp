/*
 * Makes a figure that can be posed out of stored data, gives a finger something to touch on it,
 * and turns its pose into plain data and back. Make runs the set-up in a fixed order: bones,
 * colliders, scale, clothes, pose, face. Saving, loading, resetting and the handles then all walk
 * Bones, and a pose is matched to that list by index alone. StrikePose and the file methods are
 * built on Save and Load.
 */
#include "lobby/room/figure/PosableFigure.h"

#include "assets/ResourceMgr.h"
#include "battle/unit/UnitCollider.h"
#include "engine/model/bones.h"
#include "engine/store/files.h"

REGISTER_CLASS(PosableFigure)

// --- Set-up

static FigureUnit* modelOf(const FigureData& data) {
  switch (data.Kind()) {
    case eContentsPosKind::COSTUME:
    case eContentsPosKind::MONSTER:
      return GameSupport::CreateFigure(data.tableId, "", /*inPrivateRoom=*/true);
    case eContentsPosKind::WEAPON: return GameSupport::CreateFigureWeapon(data.tableId);
    default: return nullptr;
  }
}

PosableFigure* PosableFigure::Make(const FigureData& data, SceneObject* room) {
  FigureUnit* model = modelOf(data);
  if (!model) return nullptr;
  // A template may bring this component along with its ListExceptEditableBone, which AddBones
  // reads, so one that is there is kept.
  auto* figure = model->object()->getOrAdd<PosableFigure>();
  model->object()->setParent(room);
  figure->AddBones();
  figure->AddColliders();
  // Measured before Load, or the saved turn and pose would change the bounds and with them the
  // scale.
  if (data.Kind() == eContentsPosKind::MONSTER) figure->FitIntoRoom();
  // Finds the face, costume and cheeks that PlayFigureFaceAni works on, so it has to come before
  // that.
  figure->Dress(data);
  figure->Load(data.saveData);
  figure->PlayFigureFaceAni(data.actionData.tableData);
  return figure;
}

// In the order in which poses are stored. Fingers follow, those of the right hand first.
struct BoneRow {
  eEditableBoneType type;
  std::string_view name, joint;
};
// A joint needs its row above those that name it, since AddBone looks for the EditableBone already
// on it. A row put in between would shift the index of later bones in stored poses.
static constexpr std::array<BoneRow, 15> kBones = {
    {{eEditableBoneType::Pelvis, "Pelvis", ""},
     {eEditableBoneType::ThighLeft, "L Thigh", ""},
     {eEditableBoneType::KneeLeft, "L Calf", "L Thigh"},
     {eEditableBoneType::AnkleLeft, "L Foot", "L Calf"},
     {eEditableBoneType::ThighRight, "R Thigh", ""},
     {eEditableBoneType::KneeRight, "R Calf", "R Thigh"},
     {eEditableBoneType::AnkleRight, "R Foot", "R Calf"},
     {eEditableBoneType::Spine, "Spine1", ""},
     {eEditableBoneType::Neck, "Neck", ""},
     {eEditableBoneType::ShoulderLeft, "L UpperArm", ""},
     {eEditableBoneType::ElbowLeft, "L Forearm", "L UpperArm"},
     {eEditableBoneType::WristLeft, "L Hand", "L Forearm"},
     {eEditableBoneType::ShoulderRight, "R UpperArm", ""},
     {eEditableBoneType::ElbowRight, "R Forearm", "R UpperArm"},
     {eEditableBoneType::WristRight, "R Hand", "R Forearm"}}};

SceneObject* PosableFigure::FindBone(std::string_view name) const {
  return findBone(*object(), fillIn("Bip001 {0}", name));
}

void PosableFigure::AddBones() {
  for (const BoneRow& row : kBones) AddBone(row.type, row.name, row.joint);
  // Types run on from here, upper and lower part in turn, ten to a hand: "L Finger2" gets this
  // number plus 14, "L Finger21" plus 15. They count on even when AddBone skips a bone.
  int32_t finger = toNumber(eEditableBoneType::R_ThumbUpper);
  for (const char* hand : {"R", "L"})
    for (int32_t i = 0; i < 5; ++i) {
      const std::string upper = fillIn("{0} Finger{1}", hand, i);
      AddBone(static_cast<eEditableBoneType>(finger++), upper, fillIn("{0} Hand", hand));
      AddBone(static_cast<eEditableBoneType>(finger++), upper + "1", upper);
    }
}

// Nobody turns what hangs on a bone that he can't turn.
void PosableFigure::AddBone(eEditableBoneType type, std::string_view name, std::string_view joint) {
  SceneObject* bone = FindBone(name);
  const SceneObject* above = joint.empty() ? nullptr : FindBone(joint);
  auto* parent = above ? above->get<EditableBone>() : nullptr;
  const auto& excepted = ListExceptEditableBone;
  // Leaving out the left thigh also drops its calf and foot, as each then finds no EditableBone on
  // its joint. A skipped bone leaves no gap in Bones; those behind it move up.
  if (!bone || (!joint.empty() && !parent) || std::ranges::find(excepted, type) != excepted.end()) return;
  Bones.push_back(bone->add<EditableBone>());
  Bones.back()->Init(type, parent);
}

// Where a finger finds the figure: along its limbs, or if it has none, anywhere around it.
void PosableFigure::AddColliders() {
  struct Limb {
    std::string_view from, to;
    float radius;
  };
  constexpr std::array<Limb, 11> kLimbs = {{{"Pelvis", "Spine1", 0.14f},
                                            {"Spine1", "Neck", 0.14f},
                                            {"Head", "", 0.2f},  // a ball on top of it
                                            {"L Thigh", "L Calf", 0.1f},
                                            {"L Calf", "L Foot", 0.1f},
                                            {"R Thigh", "R Calf", 0.1f},
                                            {"R Calf", "R Foot", 0.1f},
                                            {"L UpperArm", "L Forearm", 0.08f},
                                            {"L Forearm", "L Hand", 0.08f},
                                            {"R UpperArm", "R Forearm", 0.08f},
                                            {"R Forearm", "R Hand", 0.08f}}};
  for (UnitCollider* collider : object()->getAllInChildren<UnitCollider>()) destroy(collider);
  for (Collider* collider : object()->getAllInChildren<Collider>()) destroy(collider);

  for (const Limb& limb : kLimbs) {
    SceneObject* bone = FindBone(limb.from);
    if (!bone) continue;
    const SceneObject* next = limb.to.empty() ? nullptr : FindBone(limb.to);
    // The way to the next joint in the bone's own space. Without a next one it points up by the
    // width of a ball.
    const Vec3 way = next ? bone->toWorld().inverse() * next->worldPosition() : Vec3{0, 2 * limb.radius, 0};
    SceneObject* space = create("Touch", bone);
    space->setPlace(way * 0.5f, Quat::lookRotation(way), {1, 1, 1});
    auto* capsule = space->add<CapsuleCollider>();
    capsule->setDirection(CapsuleCollider::Axis::Z);
    capsule->setRadius(limb.radius);
    // The round ends reach past both joints: a way of 0.4 with radius 0.1 gives 0.6. The head's
    // way of 0.4 is already twice its radius, so it stays a ball.
    capsule->setHeight(length(way) + (next ? 2 * limb.radius : 0));
  }
  if (getInChildren<Collider>()) return;

  const Bounds space = Space();
  if (space.empty()) return;
  auto* box = object()->add<BoxCollider>();
  box->setCenter(object()->toWorld().inverse() * space.center());
  box->setSize(space.size());
}

Bounds PosableFigure::Space() const {
  Bounds all;
  for (const Renderer* mesh : object()->getAllInChildren<Renderer>()) all.add(mesh->bounds());
  return all;
}

// Some of those who went out are as large as a house.
void PosableFigure::FitIntoRoom() {
  constexpr float kHigh = 1.9f, kWide = 2.4f;
  const Vec3 size = Space().size();
  // Only ever shrinks: 3.8 high and 3 wide gives 0.5 and 0.8, and the smaller one counts. Depth
  // isn't looked at.
  object()->setScale(Vec3{1, 1, 1} * std::min({1.0f, kHigh / size.y, kWide / size.x}));
}

// --- Its pose

void PosableFigure::Save(sSaveData& into) const {
  const DyeingData* dye = OwnDye();
  // Looks at the version that was stored, so it has to run before that is overwritten below.
  // Without a dye of the player's own, the stored colours stay as they are.
  if (dye && (mChangeCostumeFigure || into.Version < sSaveData::VERSION)) {
    into.UseDye = isDyed_;
    std::copy_n(dye->PartsColorList.begin(), into.PartsColors.size(), into.PartsColors.begin());
  }
  into.Version = sSaveData::VERSION;
  into.Pos = object()->worldPosition();
  into.Rot = object()->worldRotation().toEuler();
  into.ListBoneSaveData.clear();
  for (const EditableBone* bone : Bones)
    into.ListBoneSaveData.push_back({bone->object()->worldRotation().toEuler()});
}

// Joints come before what hangs on them, so each bone ends as it was in the world.
void PosableFigure::Load(const sSaveData& pose) {
  object()->setWorldPosition(pose.Pos);
  object()->setWorldRotation(Quat::euler(pose.Rot));
  // A pose may hold fewer or more bones than the figure: what is left over on either side is
  // ignored, and an empty list only places the figure.
  for (size_t i = 0; i < std::min(Bones.size(), pose.ListBoneSaveData.size()); ++i) {
    const sBoneSaveData& saved = pose.ListBoneSaveData[i];
    Bones[i]->object()->setWorldRotation(Quat::euler(saved.Rot));
    Bones[i]->object()->setScale(Vec3{1, 1, 1} * saved.Scale);
  }
}

void PosableFigure::ResetFigure() {
  object()->setWorldPosition({});
  object()->setWorldRotation({});
  for (EditableBone* bone : Bones) bone->Reset();
}

// Without feet this is the largest float both times StrikePose asks, so the difference is 0 and
// the figure isn't lifted.
float PosableFigure::Ground() const {
  float lowest = std::numeric_limits<float>::max();
  for (const char* name : {"L Foot", "R Foot"})
    if (const SceneObject* bone = FindBone(name)) lowest = std::min(lowest, bone->worldPosition().y);
  return lowest;
}

// Motions also bend bones that nobody can turn, and lower the hips. Neither is kept with a pose, so the
// figure takes of it what comes back: how its own bones are turned, and the neck turns for the head.
void PosableFigure::StrikePose(const std::string& motion) {
  const auto* held = ResourceMgr::LoadFromAssetBundle<Motion>("unit", motion);
  const auto* row = get<FigureUnit>()->Data;
  const SceneObject* head = FindBone("Head");
  if (!held || !row || !head) return;

  const float ground = Ground();
  auto* animator = object()->add<Animator>();
  animator->sample(*held, 0);
  sSaveData pose;
  Save(pose);
  // Taken while the motion still bends the figure. Later the neck turns by what the head lacks: if
  // the head looks to 10 degrees and this was 40, by 30.
  const Quat gaze = head->worldRotation();
  animator->controller = GameSupport::FigureMotions(row->Model);
  animator->play("Idle01");
  destroy(animator);
  // Comes after the idle motion and once the animator is gone, or they could overwrite the bones
  // that are set here.
  Load(pose);
  if (SceneObject* neck = FindBone("Neck"))
    neck->setWorldRotation(gaze * head->worldRotation().inverse() * neck->worldRotation());
  // A foot that stood at 0 and is now at 0.1 lowers the figure by 0.1.
  object()->setWorldPosition(object()->worldPosition() + Vec3{0, ground - Ground(), 0});
}

bool PosableFigure::SaveToFile(const std::string& path) const {
  sSaveData pose;
  Save(pose);
  return files::write(path, pose.ToFile());
}
bool PosableFigure::LoadFromFile(const std::string& path) {
  // A file that can't be read counts as empty, which FromFile refuses, so the figure keeps its
  // pose and the answer is false.
  const auto pose = sSaveData::FromFile(files::read(path).value_or(""));
  if (pose) Load(*pose);
  return pose.has_value();
}

// --- What the player takes hold of

void PosableFigure::ShowAllSelectObject(bool show) {
  ShowBodyRotateAxis(false);
  for (EditableBone* bone : Bones) bone->Show(show ? EditableBone::eMark::Handle : EditableBone::eMark::None);
}

void PosableFigure::ShowBodyRotateAxis(bool show) {
  // Made when first shown and kept from then on. Without a pelvis there are none, which
  // UpdateSelectObj relies on when it follows that bone.
  if (show && !bodyRings_ && FindBone("Pelvis")) bodyRings_ = RotateAxis::Make(object(), 1);
  if (bodyRings_) bodyRings_->Show(show);
}

void PosableFigure::UpdateSelectObj(const SceneObject& camera) {
  for (EditableBone* bone : Bones) bone->FaceCamera(camera);
  // The rings hang on the figure, not on the pelvis, so they turn with the whole body but have to
  // be moved after the hips.
  if (bodyRings_) bodyRings_->object()->setWorldPosition(FindBone("Pelvis")->worldPosition());
}
