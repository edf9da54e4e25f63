#pragma once
// Three photos of a printed menu at hand for the file dialog: the last one is too dark.
#include "support/screens/files_at_home.h"
#include <QObject>

class SampleMenuPhotos : public QObject {
    Q_OBJECT
public:
    explicit SampleMenuPhotos(QObject *parent = nullptr);

private:
    FilesAtHome m_home;
};
