#pragma once
#include <QImage>

// Saves a picture and names it when it differs from that of the last run, which stays beside it as X.before.png. One that `varies`
// shows codes or seconds that are others each time.
void keepPicture(const QImage &picture, const QString &file, bool varies = false);
