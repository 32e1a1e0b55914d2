return {
    mail = "type status time sortId name:s desc:s icon param:s exTag:s",
    dsmail = "type time sortId name:s desc:s icon",
    dsmailstatus = "mailId mailPlayerId status",
    mailitem = "mailId type param value",
    dsmailitem = "mailId type param value",
    tempmail = "type time sortId refreshTime name:s desc:s exTag:s",
    tempmailitem = "mailId type param value",
    maildetail = "exTag:s time",
    maildetailexparam = "mailDetailId val:s",
    mailexitemparam = "mailId val:s",
}
