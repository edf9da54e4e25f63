#pragma once
// Reads a QR code from a picture file that the person chooses.
#include "core/async/task.h"
#include <QObject>
#include <optional>

// Nothing when they choose none; an empty text when there is no code in it.
Task<std::optional<QString>> pickQrPicture(const QObject *page);
