#pragma once
// How a world's time passes on a machine whose date may be wrong: an empty battery starts it in
// 1970, and anybody can set it.
namespace server {

// What a machine's clocks say, in seconds.
struct MachineClocks {
  static MachineClocks read();
  double date = 0;     // Unix time
  double counter = 0;  // nobody sets it, and it goes on while the machine sleeps
};

// Whether a world can live at this time: not before the game, nor in the last year of which an
// `int` holds the seconds, since whatever ends months later is stored, too.
bool isPossibleTime(double time);
// When a world that was left at `stored` goes on. It never runs back, and follows the date only
// when that is less than two years ahead. A new one, or one that a wrong date has carried to an
// impossible time, begins at the date.
double timeAtStart(double stored, double date);

// The time of a running world. It goes on with the counter, which proves how much has passed: a
// date that is set hours ahead would let everybody's people die of old age. It follows a date that
// is a little ahead once that has stayed for ten minutes. One that is set in the first hour counts
// as at a start, since a machine may learn the date late.
class WorldTime {
 public:
  // Begins at the server's clock.
  explicit WorldTime(const MachineClocks& machine);
  double at(const MachineClocks& machine);

 private:
  double lead_, dateLead_;  // of the world and of the date over the counter
  const double startedAt_;  // by the counter
  double dateSetAt_;        // by the counter
};

// Names a date that the world doesn't follow in the log.
void warnOfDate(double date, double worldTime);

}  // namespace server
