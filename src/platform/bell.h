#pragma once
// Three short notes that carry through a kitchen. Nothing where the computer has no loudspeaker.
class QObject;

void ringBell(QObject *owner);           // ends with its owner at the latest
