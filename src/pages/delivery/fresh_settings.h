#pragma once

class Providers;
class QObject;

// Whether the website is paused, and what a rider has to do at the door, may be changed on another device: a page that works by it reads
// the settings as it opens, when it comes back to the front, and each minute.
void keepSettingsFresh(const QObject *page, Providers &providers);
