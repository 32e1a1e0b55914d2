return {
    liveness = "livPlayerId liveValue guideLiveValue worldLv",
    livenessBonus = "livenessId tmplId takenAmt leftAmt",
    livenessdeed = "livenessId points kind:s",  -- what a kind of deeds has brought today
    warjoiner = "bonusForceTakedTime",
    warcountry = "force bonusForce bonusForceRefreshTime",
    wartime = "startTime seasonTime",
}
