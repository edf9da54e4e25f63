/*
 * Maps a stock tag's tone to a widget tint; tones other than Danger and Warning become Neutral.
 */
#pragma once
#include "features/inventory/stock_texts.h"
#include "pages/widgets/tint.h"

constexpr Tint::Kind tintOf(StockTagTone tone)
{
    return tone == StockTagTone::Danger ? Tint::Danger : tone == StockTagTone::Warning ? Tint::Warning : Tint::Neutral;
}
