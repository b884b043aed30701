// Gives the residents' companions the arts of their realm, each in his own line: the bench takes
// blows, the doctor heals. It runs after party.cpp has enlisted them.
#include "base/type_of.h"
#include "data/manage_explains.h"
#include "data/pd_sd.h"
#include "server/persons/residents.h"

namespace server {

struct CompanionArts : Record {
  Text companion;
  int realm = 0;  // the resident's; without a row the companion keeps his own arts
  List<Text> arts;
  FIELDS(CompanionArts, companion, realm, arts)
};

struct ResidentTeams : Record {
  List<Ptr<CompanionArts>> rows;
  FIELDS(ResidentTeams, rows)
};

namespace {

void teachResidentsCompanions(Seat& seat, const Resident& resident) {
  for (const Ptr<CompanionArts>& row : numbers<ResidentTeams>("resident_teams").rows) {
    const Ptr<PD_SD> companion = seat.save().m_dicPD_SD.get(row->companion);
    if (!companion || row->realm != resident.realm()) continue;
    for (const Text& art : row->arts) {
      const Text& kind = ME::ManageExplains::GI()->getExplainByName(art)->type;
      companion->m_dicWG.remove(kind);
      companion->setWG(kind, resident.artLevel, art);
    }
    companion->initWG();
  }
}

const Feature kResidentTeams("resident teams", [] {
  furnishResidents("companions' arts", teachResidentsCompanions);
});

}  // namespace
}  // namespace server
