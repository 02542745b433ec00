/*
 * Fills one tutorial slide when it is created, with a text key and a picture chosen by the
 * tournament settings, and unloads the picture when the slide is destroyed. Without a controller,
 * the slide stays as it was laid out.
 */
#include "features/tournaments/screens/tutorial_slide.h"

#include "engine/content/assets.h"
#include "engine/engine.h"
#include "features/tournaments/tournaments_controller.h"
#include "ui/themes/theme_manager.h"

namespace tournaments {

void TutorialSlideConfigurator::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("index", _slideIndex);
  fields("image", _image);
  fields("stars", _spriteStars);
  fields("cup", _spriteCup);
}

void TutorialSlideConfigurator::OnCreate() {
  const TournamentsController* controller = TournamentsController::Instance();
  if (!controller) return;
  const TournamentsSettings& settings = controller->Settings();
  const auto& keys = settings.TutorialDescKey;
  // With 3 keys, an index of -1 or 3 leaves the text unchanged, as does an empty key.
  const bool hasText = _slideIndex >= 0 && _slideIndex < std::ssize(keys) && !keys[_slideIndex].empty();
  if (hasText) _text->SetKey(keys[_slideIndex]);
  const bool showsStars = settings.TutorialIsStars || _spriteCup.Name().empty();
  const engine::Asset<engine::Picture>& picture = showsStars ? _spriteStars : _spriteCup;
  // The themed picture may have another name than the field's asset, which is why OnDestroy()
  // unloads by the name the image holds.
  _image->SetPicture(ui::ThemeManager::FindThemedPicture(picture.Name()));
}

void TutorialSlideConfigurator::OnDestroy() {
  if (_image && !_image->PictureName().empty()) engine().GetAssets().Unload(_image->PictureName());
}

}  // namespace tournaments
