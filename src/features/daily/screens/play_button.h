// Optional content next to the text of a Play button.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "features/daily/rules/settings.h"

namespace daily {

class DailyChallengePlayButtonAbstractContent : public engine::Component {
 public:
  virtual void Init() {}
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual void Subscribe() {}
  virtual void Unsubscribe() {}
  virtual void OnClick() {}
};

class DailyChallengePlayButtonTestContent final : public DailyChallengePlayButtonAbstractContent {
 public:
  void Show() override { node().SetActive(true); }
  void Hide() override { node().SetActive(false); }
};

// Shows optional content next to the text of a Play button. The content depends on where the button is.
class DailyChallengePlayButton final : public engine::Component {
 public:
  enum class Placement { Banner = 0, Calendar = 1, LoseScreen = 2 };
  using Content = DailyChallengePlayButtonAbstractContent;

  void Describe(engine::Fields& fields) override;  // Fields: parent
  void Init(const DailyChallengePlayButtonContentSettings& settings, Placement placement);
  Content* Instance() const { return _instance.Get(); }

  void Show() { Forward(&Content::Show); }
  void Hide() { Forward(&Content::Hide); }
  void Subscribe() { Forward(&Content::Subscribe); }
  void Unsubscribe() { Forward(&Content::Unsubscribe); }
  void OnClick() { Forward(&Content::OnClick); }

 private:
  void Forward(void (Content::*method)()) {
    if (_instance) (*_instance.*method)();
  }

  base::Ref<engine::Node> _parent;
  base::Ref<Content> _instance;
};

}  // namespace daily
