#pragma once
// What printing asks of the person at the screen, and tells them.
#include "core/async/task.h"
#include <QString>
#include <optional>

enum class PrinterRole;

struct PrintQuestion {
    enum Answer { Main, Settings, HandOver };   // the buttons, from the top; nothing: none of them

    bool isFailure = true;                      // or a request to connect a printer
    QString title, message;
    QString main;
    std::optional<QString> handOver = {}, settings = {};
    std::optional<QString> dismiss = {};        // on a button like the others; without it there is a quiet "Not now"
};

// Lives for as long as anybody prints with it, its page perhaps not.
class PrintHost {
public:
    virtual ~PrintHost() = default;

    // Reach the person also when they are on another page by now.
    virtual void tell(const QString &message) = 0;
    virtual bool tellProblem(const QString &problem) = 0;   // false: the window has gone, and nobody hears it

    // Over the page that prints. Once that has gone, nobody is there to answer.
    virtual bool isShown() const = 0;
    virtual Task<std::optional<PrintQuestion::Answer>> ask(PrintQuestion question) = 0;
    virtual Task<bool> addPrinter(PrinterRole role) = 0;   // whether there is one now
    virtual Task<> showPrinters() = 0;                     // their settings, until they are closed
};
