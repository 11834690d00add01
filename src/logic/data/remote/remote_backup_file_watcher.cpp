/*
 * Keeps a repeating timer going by letting each elapsed timer start the next one before the event
 * is raised.
 */
#include "logic/data/remote/remote_backup_file_watcher.h"
#include "logic/core/globals.h"

namespace Logic {

void RemoteBackUpFileWatcher::Start() {
    Service::Start();
    startTimer();
}

void RemoteBackUpFileWatcher::startTimer() {
    const auto timer = NewTimerInSeconds(RemoteSaveTimerDuration, "RemoteSaveTimerRefresh");
    On(timer->Elapsed, [this] {
        startTimer();
        // Ticks before initialisation are dropped, not postponed.
        if (Globals::IsInitialised) OnSaveTimerEnd.Raise();
    });
}

}
