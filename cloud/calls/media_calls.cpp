// Pictures: logos, dishes, stock and deliveries. Whoever knows a picture's key may see it, as guests on the website do.
#include "cloud/routes.h"
#include "cloud/store/media.h"

namespace cloud {

namespace {

constexpr qsizetype maxSize = 10 << 20;

Reply upload(Call &call)
{
    const Picture picture{call.request.body, call.request.contentType};
    if (!QList<QByteArray>{"image/jpeg", "image/png", "image/webp"}.contains(picture.contentType) || picture.bytes.isEmpty())
        throw ApiException(400, "invalid-input", "This is not a picture that Tillora can show. Try another one.");
    if (picture.bytes.size() > maxSize)
        throw ApiException(413, "too-large", "This picture is too large. Try a smaller one.");
    return JsonObject{{"key", jsonText(addPicture(call.tx, picture))}};
}

Reply show(Call &call)
{
    const auto picture = pictureWith(call.tx, call.parts.join('/'));
    if (!picture)
        throw ApiException(404, "not-found", "This picture is no longer there.");
    return {picture->bytes, picture->contentType};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/media", {"settings", "menu", "site", "stock", "deliver"}, upload);
    routes.open("GET", "/media/*", show);                    // as keys were once
    routes.open("GET", "/media/*/*", show);
});

}

}
