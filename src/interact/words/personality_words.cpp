// The words for dealing with a person by his character.
#include "interact/words/words.h"

namespace {

constexpr Word kPersonalityRows[] = {
    {beginning("性格_"), notBuiltWord},
    {"主持_重置天赋", notBuiltWord},
    {beginning("僧人_右_"), notBuiltWord},
};

}  // namespace

constinit const Words kWords4XG = kPersonalityRows;
