#pragma once
// Supporters who send out drones. These follow the owner and fight for the option's duration; `tick` is the
// time between their shots. The supporter is free again at once.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class DroneUnit;

class ActionSupporterDrones : public ActionSupporterSkillBase {
  CLASS(ActionSupporterDrones, ActionSupporterSkillBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;

 protected:
  const char* mDroneName = "";
  int32_t MAX_DRONE_COUNT = 0;
  bool mAllAtOnce = false;  // those that are out come anew; else one more, while there is one

  void Begin() override;

 private:
  struct sDroneData {
    Ref<DroneUnit> Drone;
    bool IsInit = false;
    RoutineHandle CrAppear;
  };
  void Send(sDroneData& data, int32_t index);
  std::vector<sDroneData> mListDrone;
};

class ActionSupporterCorveyDrone : public ActionSupporterDrones {
  CLASS(ActionSupporterCorveyDrone, ActionSupporterDrones)
  ActionSupporterCorveyDrone();
};

class ActionSupporterBellamorSummonDrone : public ActionSupporterDrones {
  CLASS(ActionSupporterBellamorSummonDrone, ActionSupporterDrones)
  ActionSupporterBellamorSummonDrone();
};
