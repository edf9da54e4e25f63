#pragma once
// The restaurant's logo on this device: ready to print, and kept until the server has it. Until then the settings name
// it by a local key.
#include "core/db/tx.h"
#include "core/json/json.h"

struct PickedLogo {
    std::optional<QString> mediaKey = {};   // once the server has it
    QByteArray image = {};                  // until then; empty when there is none
    QByteArray contentType = {};
};

bool isLocalLogo(const Json &value);
QString keepLogo(Tx &tx, const QByteArray &jpeg);   // its new local key; bills have it once the settings name that
PickedLogo pickedLogo(Tx &tx, const QString &localKey);
void logoWasUploaded(Tx &tx, const QString &restaurantId, const QString &localKey, const QString &mediaKey, const QByteArray &image);

// For other devices of the restaurant: the waiting logos that a patch names, by their local keys.
JsonObject waitingLogos(Tx &tx, const JsonObject &patch);
void takeLogo(Tx &tx, const QString &restaurantId, const QString &localKey, const JsonObject &logos);

// What bills print, one a restaurant.
void rememberLogo(Tx &tx, const QString &restaurantId, const QString &key, const QByteArray &image);
QByteArray rememberedLogo(Tx &tx, const QString &restaurantId, const QString &key);   // empty unless it is here
