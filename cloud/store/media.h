#pragma once
// Pictures that restaurants have uploaded. The same picture always has the same key.
#include "cloud/store/store.h"
#include <QByteArray>

namespace cloud {

struct Picture {
    QByteArray bytes, contentType;
};

QString addPicture(Tx &tx, const Picture &picture);
std::optional<Picture> pictureWith(Tx &tx, const QString &key);

}
