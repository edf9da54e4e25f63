#pragma once
// A restaurant's logo in the dots of a receipt printer.
#include "features/printing/raster.h"
#include "features/printing/receipt_settings.h"

// No larger than the picture is itself. Null when it can't be read.
Raster rasterizeLogo(const QByteArray &picture, int paperMm, KotFont size);
