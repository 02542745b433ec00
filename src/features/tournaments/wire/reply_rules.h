// Which replies are taken, and how one joins what is known. Later replies leave out what the client has
// already, so there is one stored reply into which all are merged.
#pragma once

#include <optional>
#include <string_view>

#include "features/tournaments/wire/replies.h"

namespace tournaments {

std::optional<BackendSingleResponse> ReadReply(std::string_view text);  // by no rule yet

// None for a text that is no reply, or one that can't follow the stored one.
std::optional<BackendSingleResponse> BuildResponseData(std::string_view text,
                                                       const std::optional<BackendSingleResponse>& stored);

// None when the reply is about another tournament than the stored one.
std::optional<BackendSingleResponse> MergeResponse(std::optional<BackendSingleResponse> stored,
                                                   BackendSingleResponse reply);

}  // namespace tournaments
