/*
 * Keeps a fixed set of drones per action and sends them out on command, to fight on after the
 * action is over. The constructors set name and count, which Init needs to create the drones,
 * inactive; Begin chooses among them, and Send readies each one and starts its appearing.
 */
#include "battle/actions/supporters/drones.h"

#include "assets/ResourceMgr.h"
#include "battle/player/DroneUnit.h"
#include "battle/world/World.h"

REGISTER_CLASS(ActionSupporterDrones)
REGISTER_CLASS(ActionSupporterCorveyDrone)
REGISTER_CLASS(ActionSupporterBellamorSummonDrone)

ActionSupporterCorveyDrone::ActionSupporterCorveyDrone() {
  actionCommand = eActionCommand::SupporterCorveyDrone;
  cancelActionCommand = {eActionCommand::SupporterCorveyDrone};  // one right after the other
  mDroneName = "Corvey_Drone";
  MAX_DRONE_COUNT = 2;
}

ActionSupporterBellamorSummonDrone::ActionSupporterBellamorSummonDrone() {
  actionCommand = eActionCommand::SupporterBellamorSummonDrone;
  mDroneName = "Pavrin_Drone";
  MAX_DRONE_COUNT = 4;
  mAllAtOnce = true;
}

void ActionSupporterDrones::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  while (std::ssize(mListDrone) < MAX_DRONE_COUNT) {
    auto* drone =
        ResourceMgr::CreateFromAssetBundle<DroneUnit>("unit", fillIn("Unit/NPC/{0}/{0}", mDroneName));
    // Without this return a drone that can't be made would keep the loop going forever.
    if (!drone) return;
    drone->Deactivate();
    mListDrone.push_back({drone, false, {}});
  }
}

void ActionSupporterDrones::Begin() {
  for (size_t i = 0; i < mListDrone.size(); ++i) {
    sDroneData& data = mListDrone[i];
    // With two drones, the first command sends slot 0, the next slot 1, and a third does nothing
    // while both are out.
    if (!data.Drone || (!mAllAtOnce && (data.Drone->IsActivate() || data.CrAppear))) continue;
    Send(data, static_cast<int32_t>(i));
    if (!mAllAtOnce) return;
  }
}

void ActionSupporterDrones::Send(sDroneData& data, int32_t index) {
  DroneUnit& drone = *data.Drone;
  if (!std::exchange(data.IsInit, true)) {
    drone.Init(0, eCharacterType::Other, "");
    drone.AddAIController("Corvey_Drone");
  }
  drone.SetDroneUnit(DroneUnit::eDroneType::BySupporter, m_owner, index, option().duration, option().tick);
  drone.SetDroneAttackPower(SkillPower());
  // A drone sent again may still be appearing, and two such routines must not run on it at once.
  data.CrAppear.stop();
  data.CrAppear = start(DroneUnit::AppearForSupporter(&drone));
}
