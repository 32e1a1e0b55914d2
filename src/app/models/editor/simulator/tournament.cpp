#include "app/models/editor/simulator/tournament.h"

#include <algorithm>

#include "app/models/editor/simulator/checkfights.h"
#include "base/log.h"
#include "config/heroes.h"

using script::Table;

namespace {

struct GradeEntry {
    int score = 0;
    size_t id = 0;  // the team's index in the list, from 1
    std::string summary;
    battle::TeamInfoPtr team;
};
using Grade = std::vector<GradeEntry>;

std::vector<Grade> DivideIntoGrades(const std::vector<Table>& teams, size_t size) {
    std::vector<Grade> grades;
    for (size_t i = 0; i < teams.size(); ++i) {
        if (i % size == 0) grades.emplace_back();
        grades.back().push_back({0, i + 1, teamSummary(teams[i]), ReadBalanceTeam(teams[i])});
    }
    return grades;
}

void PlayMatch(GradeEntry& a, GradeEntry& b) {
    battle::RESULT result = tryCombat(a.team, b.team);
    const char* name = "draw";
    if (result == battle::RESULT::WIN) {
        name = "win";
        a.score += 3;
    } else if (result == battle::RESULT::LOSE) {
        name = "lose";
        b.score += 3;
    } else {
        ++a.score;
        ++b.score;
    }
    printInfo("team %d vs %d result %s score %d/%d", a.id, b.id, name, a.score, b.score);
}

std::string StandingsText(const std::vector<Grade>& grades, size_t played, size_t round) {
    constexpr int most = 16;
    std::string text = base::Format("round %d top grade result\n", round);
    int rank = 0;
    for (const Grade& grade : grades)
        for (const GradeEntry& entry : grade)
            if (++rank <= most)
                text += base::Format("top grade rank %d %s score %d\n", rank, entry.summary, entry.score);
    text +=
        "\n" + std::string(51, '-') + "\n" + base::Format("round %d grade %d result\n", round, played + 1);
    rank = 0;
    for (const GradeEntry& entry : grades[played])
        text += base::Format("rank %d %s score %d\n", ++rank, entry.summary, entry.score);
    return text;
}

// Swaps the lower half of each grade with the best teams of the next one.
void SwapBetweenGrades(std::vector<Grade>& grades) {
    for (size_t k = 0; k + 1 < grades.size(); ++k) {
        Grade &upper = grades[k], &lower = grades[k + 1];
        for (size_t i = 0; i < std::min(upper.size() / 2, lower.size()); ++i)
            std::swap(upper[upper.size() - 1 - i], lower[i]);
    }
}

}  // namespace

std::string teamSummary(const Table& team) {
    std::string text = "team";
    if (config::hero hero = team.Sub("heros"))
        text += base::Format(" hero %s[%d]", hero.name(), hero.tmplid());
    struct Part {
        const char *key, *name, *id;
    };
    for (const Part& part : {Part{"herotalents", "talent", "id"},
                             {"heroskills", "skill", "id"},
                             {"soldiers", "soldier", "tmplid"},
                             {"heroequips", "equip", "id"}}) {
        Table list = team.Sub(part.key);
        for (int i = 1; list && i <= list.Length(); ++i)
            text += (i == 1 ? std::string(" ") + part.name + " " : "/") +
                    base::Format("%s[%d]", list.Sub(i).Text("name"), list.Sub(i).Int(part.id));
    }
    return text;
}

LongTask doCombatSelect(std::string label, std::vector<Table> teams, int gradeAmt, ShowStandings show,
                        std::vector<size_t>& order) {
    std::vector<Grade> grades = DivideIntoGrades(teams, static_cast<size_t>(std::max(1, gradeAmt)));
    bool isFirst = true;
    for (size_t round = 0; !grades.empty() && round <= 2 * grades.size(); ++round) {
        for (size_t k = 0; k < grades.size(); ++k) {
            Grade& grade = grades[k];
            for (GradeEntry& entry : grade) entry.score = 0;
            for (size_t a = 0; a < grade.size(); ++a)
                for (size_t b = a + 1; b < grade.size(); ++b) {
                    PlayMatch(grade[a], grade[b]);
                    co_await Pause();
                }
            std::stable_sort(grade.begin(), grade.end(),
                             [](const GradeEntry& a, const GradeEntry& b) { return a.score > b.score; });
            show(base::Format("%s round %d grade %d/%d result ", label, round, k + 1, grades.size()),
                 StandingsText(grades, k, round), isFirst);
            isFirst = false;
        }
        printInfo("round %d play complete", round);
        SwapBetweenGrades(grades);
    }
    order.clear();
    for (const Grade& grade : grades)
        for (const GradeEntry& entry : grade) order.push_back(entry.id - 1);
}
