#include "features/ranks/rules/user_progress_choice.h"

namespace ranks {

UserProgressChoice UserProgressChoice::Make(int typeForNewUsers, int type1ForNewUsers,
                                            const core::IConfigController& remoteConfig) {
  if (typeForNewUsers != 0) return {.Type = UserProgressType{typeForNewUsers}, .IsNewPlayer = true};
  if (type1ForNewUsers != 0)
    return {.Type = UserProgressType{type1ForNewUsers}, .HasSecondSettings = true, .IsNewPlayer = true};
  const UserProgressType remoteType{remoteConfig.GetConfigValue("userprogress_type", 0)};
  if (remoteType >= UserProgressType::Rank1 && remoteType <= UserProgressType::Experience)
    return {.Type = remoteType};
  if (remoteConfig.GetConfigValue("userprogress1_type", 0) == 1)
    return {.Type = UserProgressType::Rank1, .HasSecondSettings = true};
  return {};
}

}  // namespace ranks
