#include "features/ranks/rules/user_progress_choice.h"

namespace ranks {

UserProgressChoice UserProgressChoice::Make(int typeFromNewPlayerTest, int typeFromAlternativeNewPlayerTest,
                                            const core::IConfigController& remoteConfig) {
  if (typeFromNewPlayerTest != 0)
    return {.Type = UserProgressType{typeFromNewPlayerTest}, .IsNewPlayer = true};
  if (typeFromAlternativeNewPlayerTest != 0)
    return {.Type = UserProgressType{typeFromAlternativeNewPlayerTest},
            .UsesAlternativeRankTable = true,
            .IsNewPlayer = true};
  const UserProgressType remoteType{remoteConfig.GetConfigValue("userprogress_type", 0)};
  if (remoteType >= UserProgressType::Rank1 && remoteType <= UserProgressType::Experience)
    return {.Type = remoteType};
  const bool isAlternativeRankOn = remoteConfig.GetConfigValue("userprogress1_type", 0) == 1;
  if (isAlternativeRankOn) return {.Type = UserProgressType::Rank1, .UsesAlternativeRankTable = true};
  return {};
}

}  // namespace ranks
