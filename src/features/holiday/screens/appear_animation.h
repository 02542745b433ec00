// Fades the holiday screen in. Keeps it covered while its pictures are loading.
#pragma once

#include "engine/draw/image.h"
#include "engine/motion/tween.h"
#include "ui/windows/window.h"

namespace holiday {

class EventPreparationScreenAppearAnimation final : public engine::Component, public ui::IShowAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: cover (covers the whole screen and fades out)
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void SetPaused(bool isPaused);  // if true, the cover stays visible

 private:
  base::Ref<engine::Image> _cover;
  engine::Tween _fade;
  bool _isPaused = false;
};

}  // namespace holiday
