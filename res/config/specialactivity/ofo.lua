{} -- [1] = {url = "..."}: a partner whose page the world map offers
