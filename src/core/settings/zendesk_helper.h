// Remembers whether the player has ever received a reply from customer support. Currently unused.
#pragma once

namespace core {

struct ZendeskHelper {
  static bool MyTicketsButtonActive();
  static void SetMyTicketsButtonActive(bool isActive);
};

}  // namespace core
