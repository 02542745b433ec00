// The tournaments' server, which also tells the puzzle of the day the time.
#include "servers/services.h"

namespace servers {

Answer ServeTournaments(Call& call) {
  return call.Is(Method::Get, "/timestamp") ? call.Timestamp() : NotFound();
}

}  // namespace servers
