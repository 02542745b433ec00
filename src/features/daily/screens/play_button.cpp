#include "features/daily/screens/play_button.h"

#include <stdexcept>

#include "engine/scene/fields.h"

namespace daily {

void DailyChallengePlayButton::Describe(engine::Fields& fields) {
  fields("parent", _parent);
}

void DailyChallengePlayButton::Init(const DailyChallengePlayButtonContentSettings& settings,
                                    Placement placement) {
  const std::array templates{&settings.BannerTemplate, &settings.PlayButtonTemplate,
                             &settings.PlayButtonLoseScreenTemplate};
  const auto index = static_cast<std::size_t>(placement);
  if (index >= templates.size()) throw std::out_of_range("placement");
  if (_instance || !templates[index]->IsSet()) return;
  _instance = templates[index]->Make<Content>(*_parent);
  _instance->Init();
}

}  // namespace daily
