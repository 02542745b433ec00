// A badge on a button that opens customer support. It shows the number of unread replies.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/text/text.h"

namespace platform {

class VardZendesk;

class ZendeskCounter final : public engine::Component {
 public:
  static constexpr int MaxVisibleValue = 9;  // for higher numbers, the badge has no text

  void Describe(engine::Fields& fields) override;  // fields: badge, text
  void OnEnable() override;
  void OnDisable() override { _countUpdated = {}; }
  void OnFocus(bool hasFocus) override;

 private:
  void Refresh();
  void Show(int count);

  base::Ref<engine::Node> _badge;
  base::Ref<engine::Text> _text;
  base::Subscription _countUpdated;
};

}  // namespace platform
