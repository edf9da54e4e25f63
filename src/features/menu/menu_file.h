#pragma once
// The table in a file that somebody picked: a workbook, CSV, or any other text. What is in it decides, not its name.
#include <QStringList>
#include <exception>

enum class MenuFileProblem { OldExcel, TooBig, Unreadable };
struct MenuFileRefused : std::exception {
    explicit MenuFileRefused(MenuFileProblem problem) : problem(problem) {}
    MenuFileProblem problem;
};

// For a worker. Throws MenuFileRefused, or ValidationException where the file can't even be opened.
QList<QStringList> readMenuFile(const QString &path);

struct MenuFileHelp {                                  // what to do about it
    QString label, title;
    QStringList steps;
    bool onPhones;                                     // there is a way for those who have no computer
};
MenuFileHelp helpWith(MenuFileProblem problem);
