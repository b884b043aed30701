#pragma once
#include <functional>
#include <string>
#include <vector>

#include "base/text.h"

// Whole files that survive a crash or a power cut. Everything here is callable on any thread.

// The bytes of a file; false when there is none or it can't be read.
bool readWholeFile(const Text& path, std::string& out);
// Whether something exists at the path, readable or not.
bool fileExists(const Text& path);

struct WriteOptions {
  bool isPrivate = false;  // only the user may read the file
  // The bytes are written at once, but a worker thread syncs them and renames the file into place,
  // so that a frame never waits for the disk. Whoever reads through this header gets them already.
  // Of several that wait for one file only the newest is written.
  bool inBackground = false;
  bool isUrgent = false;                // goes ahead of whatever else waits
  std::function<void()> onLateFailure;  // called by the worker when its part fails
};
// Replaces a file atomically and syncs it and its folder; missing folders are made. Throws when it
// can't be written or is protected (see `keepDamagedFile`); the old content is intact then.
void writeWholeFile(const Text& path, std::string_view bytes, const WriteOptions& options = {});
// Calls `then` when the newest bytes of a file are in place, on the worker if they are still on
// their way. What fails, or is replaced before, is never reported.
void whenWritten(const Text& path, std::function<void()> then);
// Deletes a file, also one that a background write was about to replace.
void removeFile(const Text& path);
// Waits until every background write is in place. Never call it within a frame.
void finishWrites();

// Copies a file that can't be used to "PATH.damaged" (or ".damaged2" …; earlier copies stay).
// When no copy can be made it returns false, and the file is protected: writing it is refused
// until it has been read successfully or is gone.
bool keepDamagedFile(const Text& path);
bool isFileProtected(const Text& path);

struct DamagedFile {
  Text path;
  bool isCopyKept;
};
// Like `keepDamagedFile`, for a file that is read before there is a screen to tell the player on.
void reportDamagedFile(const Text& path);
// The files reported since the last call.
std::vector<DamagedFile> takeDamagedFiles();
