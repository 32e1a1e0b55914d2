return {
    liveness = "livPlayerId liveValue guideLiveValue worldLv",
    livenessBonus = "livenessId tmplId takenAmt leftAmt",
    warjoiner = "bonusForceTakedTime",
    warcountry = "force bonusForce bonusForceRefreshTime",
    wartime = "startTime seasonTime",
}
