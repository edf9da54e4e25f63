#pragma once
// Where a build for an app store asks for a rating and tells advertisers what their campaign brought. This build does neither.

namespace AppRating {
inline void maybeAsk(bool /*isOwner*/) {}
inline void afterBill(bool /*isOwner*/) {}
}

namespace AdEvents {
inline void restaurantCreated() {}
}
