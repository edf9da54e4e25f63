#pragma once
// Setting up a delivery app: what people type, and how its terms and its colour are shown.
#include "features/billing/delivery_platforms.h"
#include <QRgb>

std::vector<DeliveryPlatform> suggestedPlatforms(const std::vector<DeliveryPlatform> &platforms);   // not set up yet

std::optional<double> parsePlatformPct(const QString &text);   // nothing typed is 0
QString platformNumText(double number);                        // "" for 0
QString platformPct(double number);                            // "1.84%"
QString platformTermsLine(const DeliveryPlatform &platform, const QString &symbol);    // "Commission 22% · gateway 1.84%"
QString platformShortTerms(const DeliveryPlatform &platform, const QString &symbol);   // "22% · gateway 1.84%"

std::optional<QRgb> platformBrand(const QString &name);        // of known apps
