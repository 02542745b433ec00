#include "features/ranks/rules/user_progress_choice.h"

namespace ranks {

UserProgressChoice UserProgressChoice::Make(int typeFromMainTest, int typeFromAlternativeTest,
                                            const core::IConfigController& remoteConfig) {
  if (typeFromMainTest != 0) return {.Type = UserProgressType{typeFromMainTest}, .IsNewPlayer = true};
  if (typeFromAlternativeTest != 0)
    return {.Type = UserProgressType{typeFromAlternativeTest},
            .UsesAlternativeRankTable = true,
            .IsNewPlayer = true};
  const UserProgressType remoteType{remoteConfig.GetConfigValue("userprogress_type", 0)};
  if (remoteType >= UserProgressType::Rank1 && remoteType <= UserProgressType::Experience)
    return {.Type = remoteType};
  if (remoteConfig.GetConfigValue("userprogress1_type", 0) == 1)
    return {.Type = UserProgressType::Rank1, .UsesAlternativeRankTable = true};
  return {};
}

}  // namespace ranks
