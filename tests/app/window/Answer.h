/*
 * Lets a test handle a modal dialog whose opening call blocks. An Answer is made before that call;
 * its timer then fires in the dialog's own event loop, looks for a visible modal dialog and acts
 * on it once.
 */
#pragma once

#include <QApplication>
#include <QDialog>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <functional>

#include <gtest/gtest.h>

namespace folioport::window {

/// Answers the next dialog, which comes now or soon: the end of this object waits for it.
class Answer {
public:
    explicit Answer(const std::function<void(QDialog&)>& act) {
        timer_.callOnTimeout(&timer_, [this, act] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog || !dialog->isVisible()) return;
            // Stopped before acting, since the action may run events and would otherwise be
            // entered again.
            timer_.stop();
            act(*dialog);
        });
        timer_.start(1);
    }
    /// Presses a button.
    explicit Answer(const char* button) : Answer([button](QDialog& dialog) { press(dialog, button); }) {}
    ~Answer() {
        EXPECT_TRUE(QTest::qWaitFor([this] { return !timer_.isActive(); }, 60000)) << "no dialog came";
    }

    static void press(QDialog& dialog, const char* name) {
        auto* button = dialog.findChild<QAbstractButton*>(name);
        if (button) return QTest::mouseClick(button, Qt::LeftButton);
        ADD_FAILURE() << "no button " << name;
        // Closes the dialog all the same, so that the blocked caller returns and the test fails
        // instead of hanging.
        dialog.done(-1);
    }

private:
    QTimer timer_;
};

}  // namespace folioport::window
